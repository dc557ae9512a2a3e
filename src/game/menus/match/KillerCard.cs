namespace Game;

/// <summary>Shows who destroyed the player's tank: name, stars and tank, as far as this client knows them.</summary>
public sealed class KillerCard : Component, ILocalizedObject
{
    public Text killerName = null!;
    public Image tankImage = null!;

    /// <summary>Shown while the killer's tank is unknown.</summary>
    public Sprite? noTankSprite;
    public SceneObject[] stars = [];

    /// <summary>The name shown when players destroyed their own tank.</summary>
    public LocalizedString yourselfString = new();

    /// <summary>The name shown when a hazard of the arena destroyed the tank.</summary>
    public LocalizedString hazardString = new();

    /// <summary>The name shown when the closed zone destroyed the tank.</summary>
    public LocalizedString zoneString = new();

    private TankPlayer.TankPlayerReference _killer;

    public void Show(DestroyedPlayerTankInfo killer, TankPlayer victim)
    {
        _killer = killer.player;
        killerName.text =
            _killer == victim ? yourselfString.text
            : !_killer.isNullReference ? killer.name
            : KillingGuard.Find(victim.position)?.displayName ?? (Redzone.burnsLocalPlayer ? zoneString : hazardString).text;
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
