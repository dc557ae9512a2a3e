namespace Game;

/// <summary>Who destroyed the own tank: the name, the stars and the tank, as far as they are known here.</summary>
public sealed class KillerCard : Component, ILocalizedObject
{
    public Text killerName = null!;
    public Image tankImage = null!;

    /// <summary>Stands in where no tank is known.</summary>
    public Sprite? noTankSprite;
    public SceneObject[] stars = [];

    /// <summary>For a tank that burst by its own player's will, and for what is no player.</summary>
    public LocalizedString yourselfString = new();
    public LocalizedString nobodyString = new();

    private TankPlayer.TankPlayerReference _killer;

    public void Show(DestroyedPlayerTankInfo killer, TankPlayer victim)
    {
        _killer = killer.player;
        killerName.text =
            _killer == victim ? yourselfString.text
            : _killer.isNullReference ? nobodyString.text
            : killer.name;
        ShowTank();
    }

    public void LogTerms(IDictionary<string, string> terms)
    {
        yourselfString.LogTerms(terms);
        nobodyString.LogTerms(terms);
    }

    // The killer comes into view only when the player looks there.
    protected override void OnUpdate() => ShowTank();

    private void ShowTank()
    {
        tankImage.sprite = _killer.tankSettings?.tankImage ?? noTankSprite;
        for (int i = 0; i < stars.Length; i++)
            stars[i].SetActive(i < _killer.stars);
    }
}
