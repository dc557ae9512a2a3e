/*
 * Hosts a match and compares the shading on both maps with the state of each sector in the arena.
 * The test captures control points to move the zone on, and CompareWithArena checks every spawn
 * point of every sector on each map after each move. GetShades turns an arena position into a map
 * position and keeps the images that Covers finds opaque there, by painting their sprites. The
 * network configuration is static, so TearDown clears it.
 */
using System.Numerics;
using Desktop;
using Game;
using Game.UI;

namespace Tests.OfHud;

/// <summary>The zone on the maps of a host, with the shipped content.</summary>
public sealed class MapZoneTests : EngineTest
{
    [TearDown]
    public void LeaveMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    [Test]
    public void BothMapsShadeTheSectorsThatAreNotOpen()
    {
        App.Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(4);
        Find<MapButton>().Single().map.Show();
        RunFrames(4);
        Redzone zone = Find<Redzone>().Single();
        List<MapZone> maps = Find<MapZone>();
        Assert.That(maps, Has.Count.EqualTo(2));

        var seen = new HashSet<RedzoneSectorState>();
        for (int i = 0; i < 5; i++)
        {
            CompareWithArena();
            Find<ControlPoint>().Single().Capture(); // the zone moves on
            RunFrames(2);
        }
        // All three states must have come up, or a branch of the comparison would have gone
        // untested. This is counted before the zone is deactivated, because from then on every
        // sector is compared as open.
        Assert.That(seen, Has.Count.EqualTo(3));
        Redzone.Deactivate();
        CompareWithArena();

        void CompareWithArena()
        {
            using var all = Assert.EnterMultipleScope();
            foreach (MapZone map in maps)
            foreach (RedzoneSector sector in zone.sectors)
            foreach (SpawnPoint inside in sector.spawnPoints)
            {
                RedzoneSectorState state = zone.deactivated ? RedzoneSectorState.Open : sector.state;
                seen.Add(state);
                Color[] expected = state switch
                {
                    RedzoneSectorState.Open => [],
                    RedzoneSectorState.Closing => [map.closingColor],
                    _ => [map.closedColor],
                };
                // The whole sequence is compared, so a place under two overlapping shades fails
                // just like one without its shade.
                Assert.That(GetShades(map, inside.transform.position), Is.EqualTo(expected), inside.sceneObject.name);
            }
        }
    }

    /// <summary>The colours over a place in the arena.</summary>
    private static IEnumerable<Color> GetShades(MapZone zone, Vector3 place)
    {
        Vector2 point = zone.GetComponentInParent<Map>()!.ConvertWorldToMapPosition(place);
        var images = new List<Image>();
        zone.GetComponentsBelow(images);
        return images.Where(image => image.sceneObject.activeSelf && Covers(image, point)).Select(static image => image.color);
    }

    private static bool Covers(Image image, Vector2 point)
    {
        Rect rect = image.rectTransform.rect;
        // From here on the place is relative to the image, as its rect is.
        Vector2 local = point - image.transform.localPosition.AsVector2();
        if (!rect.Contains(local))
            return false;
        int width = (int)MathF.Ceiling(rect.width);
        int height = (int)MathF.Ceiling(rect.height);
        var painter = new SpriteSources().GetPainter(new(image.sprite!, width, height));
        ReadOnlySpan<byte> pixels = SkiaRasterizer.Paint(width, height, margin: 0, painter);
        // Rows count down from the top edge. In an image 100 wide, a place 2.5 below the top and
        // 3.5 from the left is pixel 2 * 100 + 3 = 203, whose alpha is byte 203 * 4 + 3 = 815.
        int pixel = (int)(rect.yMax - local.Y) * width + (int)(local.X - rect.x);
        return pixels[pixel * 4 + 3] > byte.MaxValue / 2;
    }

    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
