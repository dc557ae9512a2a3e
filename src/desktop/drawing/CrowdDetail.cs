using System.Numerics;

namespace Desktop;

/// <summary>
/// Chooses less detailed models for tanks while many are in view, except near the middle, where the player's own tank is. Only software
/// rendering needs this: a graphics card draws all the triangles in no time.
/// </summary>
internal sealed class CrowdDetail
{
    private const int partsOfCrowd = 120; // a tank has about seven
    private const int partsOfCrowdLeft = 90; // fewer than above, so that the detail does not change to and fro
    private const float nearMiddle = 4;

    private Task _building = Task.CompletedTask;
    private Vector3 _middle;
    private int _parts;
    private bool _isCrowded;

    /// <summary>Decides by the number of parts that the last frame had in all its views.</summary>
    public void StartFrame()
    {
        _isCrowded = Gl.isDrawnByProcessor && _parts > (_isCrowded ? partsOfCrowdLeft : partsOfCrowd);
        _parts = 0;
    }

    public void StartView(in View view) => _middle = view.middleOfFloor;

    /// <summary>The mesh to draw for a part of a tank.</summary>
    public Mesh Choose(Mesh mesh, in Bounds bounds)
    {
        _parts++;
        if (!_isCrowded || Vector2.DistanceSquared(bounds.center.AsVector2(), _middle.AsVector2()) < nearMiddle * nearMiddle)
            return mesh;
        if (mesh.inCrowd is not { } plainer)
            return mesh;
        if (plainer.isBuilt)
            return plainer;
        if (_building.IsCompleted)
            _building = Task.Run(plainer.Build); // one at a time, to leave the processor to the game
        return mesh;
    }
}
