namespace Game;

/// <summary>Shows who destroyed the player's tank: name, stars and tank, as far as this client knows them.</summary>
public sealed class KillerCard : Component, ILocalizedObject
{
    public Text killerName = null!;
    public Image tankImage = null!;

    /// <summary>Shown while the killer's tank is unknown.</summary>
    public Sprite? noTankSprite;
    public SceneObject[] stars = [];

    /// <summary>The name shown when it was the player, such as by self-destruction.</summary>
    public LocalizedString yourselfString = new();

    /// <summary>The same when it was the closed zone.</summary>
    public LocalizedString zoneString = new();

    /// <summary>The same when it was a guard or a hazard.</summary>
    public LocalizedString arenaString = new();

    private TankPlayer.TankPlayerReference _killer;

    public void Show(DestroyedPlayerTankInfo killer, TankPlayer victim)
    {
        _killer = killer.player;
        killerName.text =
            _killer == victim ? yourselfString.text
            : !_killer.isNullReference ? killer.name
            : (Redzone.burnsLocalPlayer ? zoneString : arenaString).text;
        ShowTank();
    }

    // Interest management: the client learns of a distant killer's tank only when it spectates the killer.
    protected override void OnUpdate() => ShowTank();

    private void ShowTank()
    {
        tankImage.sprite = _killer.tankSettings?.tankImage ?? noTankSprite;
        for (int i = 0; i < stars.Length; i++)
            stars[i].SetActive(i < _killer.stars);
    }
}
