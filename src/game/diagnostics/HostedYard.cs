namespace Game;

/// <summary>A scene with it hosts a match of its own when the gallery opens it, and gets the keys and the pointer.</summary>
public sealed class HostedYard : Component
{
    /// <summary>Their computer players form a team of their own.</summary>
    public AISpawnPoint[] rivals = [];

    private bool _formed;

    protected override void OnUpdate()
    {
        if (_formed || !Array.TrueForAll(rivals, static rival => rival.controller != null))
            return;
        _formed = true;
        var first = rivals[0].controller!.player;
        first.CreateTeam();
        foreach (var rival in rivals.AsSpan(1))
            rival.controller!.player.JoinTeam(first.team);
    }
}
