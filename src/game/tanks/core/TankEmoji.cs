namespace Game.TankComponents;

/// <summary>The emoji above a tank, shown for a few seconds.</summary>
internal sealed class TankEmoji
{
    public EmojiSettings? current { get; private set; }

    private readonly Tank _tank;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateEmojiMessage> _updateEmojiMessageHandler;
    private float _countdown;

    public TankEmoji(Tank tank)
    {
        _tank = tank;
        _updateEmojiMessageHandler = new(tank.id, (message, _) => Show(message.emoji));
    }

    /// <summary>On the authority.</summary>
    public void Use(EmojiSettings emoji)
    {
        if (!_tank.localAuthority)
            return;
        _updateEmojiMessageHandler.QueueMessage().emoji = emoji;
        Show(emoji);
    }

    public void Clear() => Show(null);

    public void Update()
    {
        if (current != null && (_countdown -= Time.deltaTime) <= 0)
            Clear();
    }

    private void Show(EmojiSettings? emoji)
    {
        current = emoji;
        _countdown = _tank.emojiDuration;
    }
}
