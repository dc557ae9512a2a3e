/*
 * Keeps a short history of positions for each trail and draws it through a FlatPainter, either as
 * separate marks on the floor or as a continuous band. The history is a Way stored in the trail's
 * view. Paint first forgets expired points, then records the present position if it is far enough
 * from the newest, and then draws; a positive spacing selects marks.
 */
using System.Numerics;

namespace Desktop;

/// <summary>Records the positions of trails, and draws those that have not expired.</summary>
internal static class TrailPainter
{
    private const int longest = 128;
    private const float shortestStep = 0.05f;

    /// <summary>A ring buffer of a trail's last positions, the newest first.</summary>
    private sealed class Way
    {
        private readonly (Vector3 at, double time)[] _points = new (Vector3, double)[longest];
        private int _newest;

        public int count { get; private set; }
        /// <summary>
        /// Adding the length keeps the index from going negative: with the newest at 2, age 5 is at
        /// (2 - 5 + 128) % 128 = 125.
        /// </summary>
        public ref (Vector3 at, double time) this[int age] => ref _points[(_newest - age + longest) % longest];

        public void Add(Vector3 at)
        {
            _newest = (_newest + 1) % longest;
            count = Math.Min(count + 1, longest);
            this[0] = (at, Time.time);
        }

        public void Forget(double before)
        {
            // Times only get older towards the end, so trimming from there is enough, and the
            // array stays as it is.
            while (count > 0 && this[count - 1].time < before)
                count--;
        }
    }

    public static void Paint(TrailRenderer trail, FlatPainter flat)
    {
        var way = (Way)(trail.view ??= new Way());
        var here = trail.transform.position;
        if (trail.spacing > 0)
            here.Z = 0; // marks are on the floor, so falling leaves none
        // Expired points go before the distance test, so that a cleared trail starts afresh here
        // instead of joining its old place.
        way.Forget(before: Math.Max(Time.time - trail.time, trail.clearTime));
        float step = trail.spacing > 0 ? trail.spacing : shortestStep;
        if (way.count == 0 || Vector3.Distance(way[0].at, here) >= step)
            way.Add(here);
        if (trail.spacing > 0)
            PaintMarks(trail, way, flat);
        else
            PaintBand(trail, way, here, flat);
    }

    private static void PaintMarks(TrailRenderer trail, Way way, FlatPainter flat)
    {
        // A mark points away from the next older one, so the oldest point only gives a direction
        // and gets no mark.
        for (int i = 0; i + 1 < way.count; i++)
        {
            var (at, time) = way[i];
            flat.Add(
                trail.shape,
                Facing.Floor,
                at,
                at - way[i + 1].at,
                trail.width,
                trail.width * trail.length,
                ColorAt(trail, time),
                trail.material
            );
        }
    }

    private static void PaintBand(TrailRenderer trail, Way way, Vector3 here, FlatPainter flat)
    {
        // Starts at the present position, so that the band reaches the object even between
        // recorded points.
        var head = here;
        var headColor = trail.startColor;
        for (int i = 0; i < way.count; i++)
        {
            var tailColor = ColorAt(trail, way[i].time);
            // A point recorded just now coincides with the head and would give a band without a
            // direction.
            if (Vector3.DistanceSquared(head, way[i].at) > 1e-6f)
                flat.AddBand(way[i].at, head, trail.width, tailColor, headColor, trail.material);
            head = way[i].at;
            headColor = tailColor;
        }
    }

    /// <summary>
    /// A point 0.5 seconds old in a trail of 2 seconds is a quarter of the way to the end colour.
    /// </summary>
    private static Color ColorAt(TrailRenderer trail, double time) =>
        Color.Lerp(trail.startColor, trail.endColor, (float)(Time.time - time) / trail.time);
}
