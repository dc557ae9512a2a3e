using System.Numerics;

namespace Game.UI;

/// <summary>Shades the sectors of the zone that are closed, or soon will be, on the map that it is in.</summary>
public sealed class MapZone : Component
{
    public Color closingColor;
    public Color closedColor;

    /// <summary>By their drawings. Shared by all maps and matches, because the window caches each sprite's image.</summary>
    private static readonly Dictionary<string, Sprite> _sprites = [];

    private readonly List<RedzoneSector> _sectors = [];
    private readonly List<Image> _images = []; // one for each sector

    protected override void OnCreate() => Redzone.onSpawnPointsChanged += ShowStates;

    protected override void OnRemove() => Redzone.onSpawnPointsChanged -= ShowStates;

    /// <summary>Never called in an arena without a picture, where the map is hidden.</summary>
    protected override void OnStart()
    {
        Map map = GetComponentInParent<Map>()!;
        Scenes.FindAll(_sectors, inactive: true);
        foreach (RedzoneSector sector in _sectors)
            _images.Add(AddImage(map, sector.GetComponent<PolygonCollider>()!));
        ShowStates();
    }

    private void ShowStates()
    {
        for (int i = 0; i < _images.Count; i++)
        {
            RedzoneSectorState state = _sectors[i].state;
            _images[i].sceneObject.SetActive(state != RedzoneSectorState.Open);
            _images[i].color = state == RedzoneSectorState.Closed ? closedColor : closingColor;
        }
    }

    private Image AddImage(Map map, PolygonCollider area)
    {
        Vector3[] outline = Array.ConvertAll(area.path, corner => area.transform.ToWorld(new(corner, 0)));
        Bounds bounds = BoundsUtilities.CreateBoundsFromVectors(outline);
        Vector2 min = map.ConvertWorldToMapPosition(bounds.min);
        Vector2 max = map.ConvertWorldToMapPosition(bounds.max);
        Image image = new SceneObject(area.sceneObject.name, transform).AddComponent<Image>();
        image.sprite = GetSprite(outline, bounds);
        image.takesPointer = false;
        image.rectTransform.sizeDelta = max - min;
        image.rectTransform.localPosition = new((min + max) / 2, 0);
        return image;
    }

    private static Sprite GetSprite(Vector3[] outline, Bounds bounds)
    {
        IEnumerable<string> corners = outline.Select(corner =>
            FormattableString.Invariant($"{corner.X - bounds.min.X},{bounds.max.Y - corner.Y}")
        );
        // The outline covers the gaps between sectors that rounding to whole pixels leaves.
        string drawing = $"<polygon points='{string.Join(' ', corners)}' fill='white' stroke='white' stroke-width='0.2'/>";
        if (!_sprites.TryGetValue(drawing, out Sprite? sprite))
            _sprites[drawing] = sprite = new() { drawing = drawing, size = bounds.size.AsVector2() };
        return sprite;
    }
}
