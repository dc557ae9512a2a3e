using System.Numerics;

namespace Game.UI;

/// <summary>
/// A map of the arena with the player, the active control points and the teammates. It stays hidden in an arena without a picture.
/// </summary>
[CallOrder(late: 90)]
public sealed class Map : Component
{
    private const int mostTeammates = 4;
    private const float shownIndicatorScale = 3;
    private const float indicatorShrinkDuration = 0.2f;

    /// <summary>Shows the picture, cropped to the shape of its rectangle. All indicators are below it.</summary>
    public Image mapImage = null!;

    /// <summary>The player's tank.</summary>
    public Transform playerIndicator = null!;

    /// <summary>What a player without a tank looks at.</summary>
    public Transform spectateIndicator = null!;
    public MapIndicator controlPointIndicatorTemplate = null!;
    public MapIndicator teammateIndicatorTemplate = null!;
    public TweenVisibleBase tweenVisible = null!;

    /// <summary>Shared by all matches, because the window caches each sprite's image.</summary>
    private static readonly Dictionary<(Texture, Vector2 room), Sprite> _sprites = [];

    private readonly LocalPlayerFollower _player = new();
    private readonly List<MapIndicator> _controlPointIndicators = [];
    private readonly MapIndicator[] _teammateIndicators = new MapIndicator[mostTeammates];
    private MapSettings? _settings;
    private RectTransform _imageTransform = null!;

    // The visible part of the picture begins at the offset. The scale is the whole picture's size in relation to it.
    private Vector2 _mapScale = Vector2.One;
    private Vector2 _mapOffset;

    protected override void OnCreate()
    {
        _settings = MapSettings.GetMapSettingsForScene(Scenes.active.name);
        _imageTransform = (RectTransform)mapImage.transform;
        for (int i = 0; i < mostTeammates; i++)
            _teammateIndicators[i] = AddIndicator(teammateIndicatorTemplate);
        _player.Begin();
        if (_settings?.mapImage is { } picture)
            ShowPicture(picture); // long before the large map is opened, so that its file is decoded by then
    }

    protected override void OnRemove() => _player.End();

    protected override void OnStart()
    {
        if (_settings?.mapImage == null)
            sceneObject.SetActive(false);
    }

    public void Show()
    {
        if (_settings?.mapImage != null)
            tweenVisible.Show(OnMapShown);
    }

    public void Hide() => tweenVisible.Hide();

    /// <summary>The local position of a world position within the picture. Beyond the map's area it is on the border.</summary>
    public Vector2 ConvertWorldToMapPosition(Vector3 position)
    {
        Vector2 place = _settings!.mapArea.InverseNormalizePosition(position.AsVector2());
        return _imageTransform.NormalizedToLocalPosition((place - _mapOffset) * _mapScale);
    }

    protected override void OnLateUpdate()
    {
        if (_player.controller is not { } controller || _settings?.mapImage == null || !tweenVisible.visible)
            return;
        PlacePlayer(controller);
        PlaceControlPoints();
        PlaceTeammates(controller.player);
    }

    /// <summary>Fills the whole rectangle with the middle of the picture.</summary>
    private void ShowPicture(Texture picture)
    {
        Vector2 room = _imageTransform.rect.size;
        float ratio = room.X / ((float)picture.width / picture.height * room.Y);
        Vector2 visible = ratio > 1 ? new(1, 1 / ratio) : new(ratio, 1);
        _mapScale = Vector2.One / visible;
        _mapOffset = (Vector2.One - visible) / 2;
        if (!_sprites.TryGetValue((picture, room), out Sprite? sprite))
            _sprites[(picture, room)] = sprite = new()
            {
                file = picture.file, // not the texture, which would flicker at a small size
                area = new(_mapOffset.X, _mapOffset.Y, visible.X, visible.Y),
                size = room,
            };
        mapImage.sprite = sprite;
        Platform.graphics?.ReadAhead(sprite);
    }

    private void PlacePlayer(TankPlayerController controller)
    {
        PlayerTank? tank = controller.tank.OrNull();
        playerIndicator.sceneObject.SetActive(tank != null);
        spectateIndicator.sceneObject.SetActive(tank == null);
        if (tank == null)
        {
            Place(spectateIndicator, new(controller.player.position, 0));
            return;
        }
        Place(playerIndicator, tank.transform.position);
        playerIndicator.localRotation = tank.transform.rotation;
    }

    private void PlaceControlPoints()
    {
        int count = ObjectiveIndicator<Game.ControlPointObjectiveIndicator>.indicators;
        while (_controlPointIndicators.Count < count)
            _controlPointIndicators.Add(AddIndicator(controlPointIndicatorTemplate));
        for (int i = 0; i < _controlPointIndicators.Count; i++)
        {
            MapIndicator indicator = _controlPointIndicators[i];
            indicator.sceneObject.SetActive(i < count);
            if (ObjectiveIndicator<Game.ControlPointObjectiveIndicator>.GetIndicator(i) is not { } objective)
                continue;
            Place(indicator.transform, new(objective.position, 0));
            indicator.UpdateName(objective.displayName ?? "");
        }
    }

    private void PlaceTeammates(Game.TankPlayer player)
    {
        int shown = 0;
        for (int i = 0; i < ObjectiveIndicator<Game.TankObjectiveIndicator>.indicators && shown < mostTeammates; i++)
        {
            Game.TankObjectiveIndicator objective = ObjectiveIndicator<Game.TankObjectiveIndicator>.GetIndicator(i)!;
            if (objective.player == player || objective.player.team != player.team)
                continue; // a host knows the tanks of all players
            MapIndicator indicator = _teammateIndicators[shown++];
            indicator.sceneObject.SetActive(true);
            Place(indicator.transform, new(objective.position, 0));
            indicator.UpdateName(objective.displayName ?? "");
        }
        for (; shown < mostTeammates; shown++)
            _teammateIndicators[shown].sceneObject.SetActive(false);
    }

    private void Place(Transform indicator, Vector3 position) => indicator.localPosition = new(ConvertWorldToMapPosition(position), 0);

    private MapIndicator AddIndicator(MapIndicator template)
    {
        MapIndicator added = SceneObject.Copy(template);
        added.transform.SetParent(mapImage.transform, keepWorld: false);
        added.transform.localScale = Vector3.One;
        added.transform.siblingIndex = 0; // the player's own mark stays on top
        added.sceneObject.SetActive(false);
        return added;
    }

    /// <summary>The player's own mark shrinks into place, to be found at once.</summary>
    private void OnMapShown()
    {
        Transform own = _player.tank == null ? spectateIndicator : playerIndicator;
        own.localScale = new(shownIndicatorScale);
        Tweening.ScaleTo(own, indicatorShrinkDuration, Vector3.One, easeFunction: TweenEasing.Quadratic.EaseIn);
    }
}
