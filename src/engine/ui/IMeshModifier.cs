using System.Numerics;

namespace Engine;

/// <summary>A component that bends what the graphics on its object draw.</summary>
public interface IMeshModifier
{
    /// <summary>Moves a vertex, in local units with the pivot at zero.</summary>
    Vector2 ModifyVertex(Vector2 vertex);
}
