/*
 * Invite sets the button waiting and passes OnShared along as the callback, which shows the result
 * as caption. OnUpdate then counts the time down and restores the caption key saved in OnStart.
 */
namespace Game.UI;

/// <summary>Copies an invite, and says for a moment whether it has worked.</summary>
public sealed class InviteFriendButton : Component
{
    private const float secondsShown = 2;

    public ButtonLook look = null!;
    public LocalizedString copied = new();
    public LocalizedString failed = new();

    private string _caption = "";
    private float _timeLeft;

    protected override void OnStart() => _caption = look.caption.key;

    protected override void OnUpdate()
    {
        if (_timeLeft <= 0)
            return;
        // Unscaled, so the message also goes away while game time stands still.
        _timeLeft -= Time.unscaledDeltaTime;
        if (_timeLeft <= 0)
            look.SetCaption(_caption);
    }

    public void Invite()
    {
        look.isWaiting = true;
        DeepLinkInvites.ShareFriendInviteLink(OnShared);
    }

    private void OnShared(bool isShared)
    {
        // The answer may arrive after the component is gone.
        if (this == null)
            return;
        look.isWaiting = false;
        look.SetCaption(isShared ? copied.key : failed.key);
        _timeLeft = secondsShown;
    }
}
