using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// A replicated object that is part of the level on every peer. All peers sort these objects in the same way to agree
/// on their indices, so no two of one type may share both position and name.
/// </summary>
public abstract class NetworkWorldPlacedBehaviour : NetworkWorldBehaviour
{
    private Vector2 _position;

    protected override void OnCreate()
    {
        base.OnCreate();
        var position = transform.position;
        _position = position.AsVector2();
    }

    /// <summary>All active objects of one type, in the order of their indices.</summary>
    internal static List<T> FindInOrder<T>()
        where T : NetworkWorldPlacedBehaviour
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        found.RemoveAll(static placed => placed.IsTooLate());
        found.Sort(Compare);
        return found;
    }

    /// <summary>True for an object of a scene that was loaded too late: the indices were already assigned when it was created.</summary>
    private bool IsTooLate()
    {
        if (id != null)
            return false;
        Log.Error("Made After The Objects Were Numbered: " + this);
        return true;
    }

    /// <summary>By position, then by name; names that differ only in case have lower case first.</summary>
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
