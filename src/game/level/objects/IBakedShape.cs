namespace Game;

/// <summary>Something in an arena whose mesh, and perhaps collider, the bake builds from an outline and stores.</summary>
public interface IBakedShape
{
    /// <summary>Builds them and gives them to the renderer and the collider on the same object.</summary>
    void Refresh();

    /// <summary>Why the result cannot be used; null when it is sound.</summary>
    string? FindFault() => null;
}

public static class BakedShapeExtensions
{
    /// <summary>Builds a shape that no bake has built, as in a scene of the menus or the gallery.</summary>
    public static void RefreshUnlessBaked(this IBakedShape shape)
    {
        if (Platform.graphics != null && ((Component)shape).GetComponent<MeshRenderer>() is { mesh: null })
            shape.Refresh();
    }
}
