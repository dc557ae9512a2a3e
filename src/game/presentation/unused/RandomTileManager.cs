using System.Numerics;

namespace Game;

/// <summary>
/// Fills the surroundings of a moving centre with random tiles. A tile that leaves on one side comes back on the other, so
/// that those in view stay where they are. Its owner creates the tiles once and updates them each frame.
/// </summary>
public sealed class RandomTileManager
{
    public Transform[] tileTemplates = [];

    /// <summary>In units.</summary>
    public float tileSize = 1;

    /// <summary>How many tiles lie on each side of the middle one.</summary>
    public int tileDepth;

    private const float height = 0.25f; // behind what stands on the floor
    private readonly List<Transform> _tiles = [];
    private int _previousXPosition;
    private int _previousYPosition;
    private int width => 2 * tileDepth + 1;

    public void CreateTiles()
    {
        for (int i = 0; i < width * width; i++)
            _tiles.Add(SceneObject.Copy(tileTemplates[Random.Range(0, tileTemplates.Length)]));
        _previousXPosition = 0;
        _previousYPosition = 0;
        PositionAroundPoint(0, 0);
    }

    public void UpdateTiles(Vector3 centerPosition)
    {
        int x = Maths.RoundToInt(centerPosition.X / tileSize);
        int y = Maths.RoundToInt(centerPosition.Y / tileSize);
        if (x == _previousXPosition && y == _previousYPosition)
            return;
        PositionAroundPoint(x, y);
        _previousXPosition = x;
        _previousYPosition = y;
    }

    private void PositionAroundPoint(int centerX, int centerY)
    {
        for (int x = centerX - tileDepth; x <= centerX + tileDepth; x++)
        for (int y = centerY - tileDepth; y <= centerY + tileDepth; y++)
            _tiles[width * Wrap(x + tileDepth) + Wrap(y + tileDepth)].position = new((x + 0.5f) * tileSize, (y + 0.5f) * tileSize, height);
    }

    private int Wrap(int index) => (index % width + width) % width;
}
