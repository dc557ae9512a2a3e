namespace Game;

/// <summary>Switches the test mode of the tanks' progress, which no release has. So it removes itself in the running game.</summary>
public sealed class TestModeToggle : Toggle
{
    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.Destroy(sceneObject);
        onChanged += OnToggleChanged;
    }

    protected override void OnStart() => isOn = TankUpgradeProgress.testMode;

    private static void OnToggleChanged(bool value) => TankUpgradeProgress.testMode = value;
}
