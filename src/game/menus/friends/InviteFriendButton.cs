namespace Game.UI;

/// <summary>Copies an invite link, and says so for a moment.</summary>
public sealed class InviteFriendButton : Component
{
    private const float secondsCopied = 2;

    public ButtonLook look = null!;
    public LocalizedString copied = new();

    private string _caption = "";
    private float _timeLeft;

    protected override void OnStart() => _caption = look.caption.key;

    protected override void OnUpdate()
    {
        if (_timeLeft <= 0)
            return;
        _timeLeft -= Time.unscaledDeltaTime;
        if (_timeLeft <= 0)
            look.SetCaption(_caption);
    }

    public void Invite()
    {
        DeepLinkInvites.ShareFriendInviteLink();
        look.SetCaption(copied.key);
        _timeLeft = secondsCopied;
    }
}
