/*
 * Creates its icons once, all inactive, and later only switches and moves them. SetProjectileCount
 * caps the count at the number of icons, activates that many from the start of the array and calls
 * Layout to size and place them. The two maxima are read for the array in OnCreate, so they must
 * be set before it.
 */
using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Shows a number of shots as icons, in centred rows.</summary>
public sealed class ProjectileIconCollection : Component
{
    public Sprite projectileIcon = null!;
    public int maxProjectilesPerRow = 6;
    public int maxProjectileRows = 2;

    private RectTransform[] _projectileIcons = [];
    /// <summary>
    /// Zero agrees with the icons being created inactive.
    /// </summary>
    private int _projectileCount;

    protected override void OnCreate()
    {
        _projectileIcons = new RectTransform[maxProjectilesPerRow * maxProjectileRows];
        for (int i = 0; i < _projectileIcons.Length; i++)
            _projectileIcons[i] = CreateIcon();
    }

    private RectTransform CreateIcon()
    {
        var icon = new SceneObject("icon", transform);
        var image = icon.AddComponent<Image>();
        image.sprite = projectileIcon;
        image.takesPointer = false;
        icon.SetActive(false);
        return image.rectTransform;
    }

    /// <summary>Shots that do not fit into the rows are not shown.</summary>
    public void SetProjectileCount(int count)
    {
        count = Math.Min(count, _projectileIcons.Length);
        if (count == _projectileCount)
            return;
        _projectileCount = count;
        for (int i = 0; i < _projectileIcons.Length; i++)
            _projectileIcons[i].sceneObject.SetActive(i < count);
        if (count > 0)
            Layout(count);
    }

    /// <summary>The last row is the topmost and takes the remainder, so it is the longest.</summary>
    private void Layout(int count)
    {
        // With 6 per row, 7 shots give 2 rows: 3 in the first and 4 in the last.
        int rows = (count - 1) / maxProjectilesPerRow + 1,
            perRow = count / rows,
            lastRow = count - perRow * (rows - 1);
        var size = projectileIcon.size;
        // The room for one icon, measured by the longest row.
        var room = ((RectTransform)transform).rect.size / new Vector2(lastRow, rows);
        // The cap of 1 lets icons shrink to fit but not grow beyond the sprite's size.
        size *= MathF.Min(MathF.Min(room.X / size.X, room.Y / size.Y), 1);
        for (int i = 0; i < count; i++)
        {
            // The minimum moves the remainder into the last row: of 7 shots, index 6 would
            // otherwise land in row 2.
            int row = Math.Min(i / perRow, rows - 1),
                inRow = row == rows - 1 ? lastRow : perRow;
            // Counted in icons from the centre: a row of 4 runs from -1.5 to 1.5, and two rows lie
            // at -0.5 and 0.5.
            var place = new Vector2(i - row * perRow - (inRow - 1) * 0.5f, row - (rows - 1) * 0.5f);
            _projectileIcons[i].sizeDelta = size;
            _projectileIcons[i].anchoredPosition = place * size;
        }
    }
}
