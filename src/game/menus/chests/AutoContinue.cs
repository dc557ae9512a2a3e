namespace Game;

/// <summary>Clicks its button after some seconds in which the player could have, so that nothing needs a click between two lives.</summary>
public sealed class AutoContinue : Component
{
    public float seconds;

    private Button _button = null!;
    private float _waited;

    protected override void OnCreate() => _button = GetComponent<Button>()!;

    protected override void OnEnable() => _waited = 0;

    protected override void OnUpdate()
    {
        _waited = _button.interactable ? _waited + Time.deltaTime : 0;
        if (_waited < seconds)
            return;
        _waited = 0;
        _button.onClick.Invoke();
    }
}
