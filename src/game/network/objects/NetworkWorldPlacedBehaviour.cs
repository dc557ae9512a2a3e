using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// A replicated object that stands in the scenes of every peer from the start. All peers number them in the same order, so
/// nothing has to be sent for that. No two of a kind may share both place and name.
/// </summary>
public abstract class NetworkWorldPlacedBehaviour : NetworkWorldBehaviour
{
    private Vector2 _position;

    protected override void OnCreate()
    {
        base.OnCreate();
        var position = transform.position;
        _position = new(position.X, position.Y);
    }

    /// <summary>All of one kind that are active, in the order of their numbers.</summary>
    internal static List<T> FindInOrder<T>()
        where T : NetworkWorldPlacedBehaviour
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        found.RemoveAll(static placed => placed.IsTooLate());
        found.Sort(Compare);
        return found;
    }

    /// <summary>What belongs to the level must stand in its scene, not in the one that the world comes with.</summary>
    private bool IsTooLate()
    {
        if (id != null)
            return false;
        Log.Error("Made After The Objects Were Numbered: " + this);
        return true;
    }

    /// <summary>By place, then by name; names that differ in case alone have the lower case first.</summary>
    internal static int Compare(NetworkWorldPlacedBehaviour left, NetworkWorldPlacedBehaviour right)
    {
        var order = left._position.X.CompareTo(right._position.X);
        if (order == 0)
            order = left._position.Y.CompareTo(right._position.Y);
        if (order == 0)
            order = string.Compare(left.sceneObject.name, right.sceneObject.name, StringComparison.OrdinalIgnoreCase);
        return order != 0 ? order : string.CompareOrdinal(right.sceneObject.name, left.sceneObject.name);
    }
}
