namespace Social;

/// <summary>Gives the local user, which is no component, its call each frame.</summary>
public sealed class SocialUserSceneListener : Component
{
    protected override void OnUpdate() => SocialUser.localUser.OnFrame();
}
