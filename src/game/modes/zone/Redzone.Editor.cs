namespace Game;

public sealed partial class Redzone
{
    // For an editor that divides an arena into sectors by itself. Our arenas list their sectors, so these only serve to draw the area.

    /// <summary>What is to be divided, in world space.</summary>
    public Rect mapArea;
    public int targetSectors = 128;

    /// <summary>Of a new sector's area and edge.</summary>
    public Material[] materials = [];
    public Color closingColor;
    public Color closedColor;

    /// <summary>The smallest sector, as a share of the mean size.</summary>
    public float minSectorSizePercentage = 0.9f;

    /// <summary>How far a new sector's mesh lies above the floor.</summary>
    public float sectorHeight = 0.1f;

    protected override void OnEditorDraw()
    {
        EditorView.color = new(0, 0, 1);
        EditorView.DrawBox(new(mapArea.center, 0), new(mapArea.width, mapArea.height, 0));
    }
}
