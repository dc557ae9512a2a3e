/*
 * Resolves each track of a clip once, at construction, so that applying a time only evaluates
 * curves and writes the values. A track becomes either a pose entry, which changes one part of a
 * transform, or a field entry with a compiled setter for a component. Tracks without a matching
 * child or field are logged and left out, and the rest still play. Compiled setters are shared by
 * all bindings, while the angles of a pose belong to one binding.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>The tracks of a clip, bound to the objects and fields they animate.</summary>
internal sealed class ClipBinding
{
    /// <summary>
    /// Concurrent because bindings may be made on any thread. A null result is stored too, so a
    /// missing field is searched for by reflection once per type and path, though each binding logs
    /// it again.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type type, string path), Action<Component, float>?> _setters = [];

    private readonly List<(AnimationCurve curve, Component target, Action<Component, float> set)> _fields = [];
    private readonly List<(AnimationCurve curve, Pose pose, char part, char axis)> _poses = [];
    private readonly Dictionary<Transform, Pose> _targets = [];

    /// <summary>Keeps the Euler angles, because converting a quaternion back may give other, equivalent ones.</summary>
    private sealed class Pose(Transform target)
    {
        public readonly Transform target = target;
        /// <summary>
        /// Read when the clip is bound. An axis without a track keeps this value, so a rotation set
        /// elsewhere later is overwritten by the next rotation track.
        /// </summary>
        public Vector3 angles = target.localEuler;
    }

    public ClipBinding(Animation animation, AnimationClip clip)
    {
        foreach (var track in clip.tracks)
            Bind(animation, clip, track);
    }

    public void Apply(float time)
    {
        foreach (var (curve, target, set) in _fields)
            if (target != null)
                set(target, curve.Evaluate(time));
        foreach (var (curve, pose, part, axis) in _poses)
            if (pose.target != null)
                Move(pose, part, axis, curve.Evaluate(time));
    }

    private void Bind(Animation animation, AnimationClip clip, AnimationClip.Track track)
    {
        var at = Find(animation.transform, track.target);
        if (at is null)
        {
            Log.Error($"Clip {clip.name} animates a missing child: {track.target}");
            return;
        }
        // Splits at the first dot only: "ShaderTransform.position.x" gives "ShaderTransform" and
        // "position.x", the path for MakeSetter.
        var words = track.property.Split('.', 2);
        if (words[0] is "position" or "rotation" or "scale")
        {
            // Tracks of one transform share a pose; otherwise rotation.y would write back a stale
            // x angle.
            if (!_targets.TryGetValue(at, out var pose))
                _targets[at] = pose = new(at);
            _poses.Add((track.curve, pose, words[0][0], words.Length > 1 ? words[1][0] : '*'));
            return;
        }
        var component = at.sceneObject.components.FirstOrDefault(c => c.GetType().Name == words[0] || c.name == words[0]);
        if (component is null || words.Length < 2 || _setters.GetOrAdd((component.GetType(), words[1]), MakeSetter) is not { } set)
        {
            Log.Error($"Clip {clip.name} animates a missing field: {track.property}");
            return;
        }
        _fields.Add((track.curve, component, set));
    }

    private static Transform? Find(Transform from, string path)
    {
        // Splitting an empty path gives one empty name, which would be searched for among the
        // children.
        if (path == "")
            return from;
        foreach (var name in path.Split('/'))
        {
            // The first child of that name wins; a later namesake is not tried if the rest of the
            // path fails.
            Transform? next = null;
            for (int i = 0; i < from.childCount && next is null; i++)
                if (from.GetChild(i).sceneObject.name == name)
                    next = from.GetChild(i);
            if (next is null)
                return null;
            from = next;
        }
        return from;
    }

    private static void Move(Pose pose, char part, char axis, float value)
    {
        var target = pose.target;
        var vector = part switch
        {
            'p' => target.localPosition,
            'r' => pose.angles,
            _ => target.localScale,
        };
        // Without an axis the value fills all three components; otherwise 'y' - 'x' = 1 is the
        // index.
        if (axis == '*')
            vector = new(value);
        else
            vector[axis - 'x'] = value;
        if (part == 'p')
            target.localPosition = vector;
        else if (part == 'r')
            target.localEuler = pose.angles = vector;
        else
            target.localScale = vector;
    }

    /// <summary>A compiled setter for a float field or property, or for one component of a vector or colour; null if there is none.</summary>
    private static Action<Component, float>? MakeSetter((Type type, string path) key)
    {
        var target = Expression.Parameter(typeof(Component));
        var value = Expression.Parameter(typeof(float));
        Expression at = Expression.Convert(target, key.type);
        // Each name goes one member deeper, ignoring case, so "x" finds the X of a vector.
        foreach (var name in key.path.Split('.'))
        {
            const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase;
            if (at.Type.GetField(name, any) is { } field)
                at = Expression.Field(at, field);
            else if (at.Type.GetProperty(name, any) is { CanWrite: true } property)
                at = Expression.Property(at, property);
            else
                return null;
        }
        if (at.Type != typeof(float))
            return null;
        return Expression.Lambda<Action<Component, float>>(Expression.Assign(at, value), target, value).Compile();
    }
}
