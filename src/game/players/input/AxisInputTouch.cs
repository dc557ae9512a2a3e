namespace Utilities.Input;

/// <summary>The position or movement of the first finger inside an area.</summary>
public sealed class AxisInputConfigurationTouch : AxisInputConfiguration
{
    /// <summary>Indices of touch slots, in order of priority.</summary>
    public int[] touchIndices = [];

    public override InputPlatform platform => InputPlatform.TOUCH;

    public override AxisInput GetInput() => new AxisInputTouch(this);
}

public sealed class AxisInputTouch(AxisInputConfigurationTouch configuration) : AxisInput
{
    public override void Update(TouchInput[] inputs)
    {
        var touch = FindTouch(inputs, configuration.touchIndices, configuration.allowedViewportArea);
        input = touch != null;
        if (touch != null)
            axis = configuration.type == AxisInputType.POSITION ? touch.position : touch.deltaPosition;
    }
}
