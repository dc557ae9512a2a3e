/*
 * Projects world-space lines to screen pixels on the processor and draws them with Raylib's 2D
 * lines. Draw moves each line into the camera's space, cuts it at the near plane and only then
 * projects its ends, because dividing by w is meaningless for points behind a perspective camera.
 */
using System.Numerics;

namespace Desktop;

/// <summary>Draws the debug lines of <see cref="EditorView"/> over the finished frame, as the main camera sees them.</summary>
internal static class EditorLinePainter
{
    public static void Draw()
    {
        if (EditorView.lines.Length == 0 || Camera.main is not { } camera)
            return;
        var toEye = camera.worldToCamera;
        foreach (ref readonly var line in EditorView.lines)
        {
            Vector3 from = Vector3.Transform(line.from, toEye),
                to = Vector3.Transform(line.to, toEye);
            if (Cut(ref from, ref to, camera.nearPlane))
                Raylib.DrawLineV(Place(camera, from), Place(camera, to), GetColor(line.color));
        }
        // Raylib collects lines in a batch; this sends them to OpenGL now.
        Rlgl.DrawRenderBatchActive();
    }

    /// <summary>Clips a line at the near plane; false when nothing is left.</summary>
    private static bool Cut(ref Vector3 from, ref Vector3 to, float near)
    {
        if (from.Z < near && to.Z < near)
            return false;
        // With near 0.3, from.Z 0.1 and to.Z 1.1 the share is 0.2 / 1 = 0.2, so the new end has Z
        // 0.3.
        if (from.Z < near)
            from = Vector3.Lerp(from, to, (near - from.Z) / (to.Z - from.Z));
        else if (to.Z < near)
            to = Vector3.Lerp(to, from, (near - to.Z) / (from.Z - to.Z));
        return true;
    }

    private static Vector2 Place(Camera camera, Vector3 eye)
    {
        var clip = Vector4.Transform(new Vector4(eye, 1), camera.projection);
        // Clip y points up but screen y down, so y / w = 1 lands on row 0.
        return new((clip.X / clip.W + 1) / 2 * Raylib.GetScreenWidth(), (1 - clip.Y / clip.W) / 2 * Raylib.GetScreenHeight());
    }

    private static Raylib_cs.Color GetColor(Color32 color) => new(color.r, color.g, color.b, color.a);
}
