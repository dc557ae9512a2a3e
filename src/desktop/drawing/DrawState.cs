/*
 * Applies the blend, culling and depth settings for each draw, chosen by its material and the step
 * of the view. Reset sets its state whatever the fields say; after it, Use compares each request
 * with the three fields and passes on only differences. The fields therefore hold true only while
 * other code leaves these settings alone, or Reset follows. Leave hands the state back to Raylib.
 */
namespace Desktop;

/// <summary>The state of blending, culling and depth. It caches what is set, and only passes changes on to OpenGL.</summary>
internal sealed class DrawState
{
    private Blend _blend;
    private DrawStep _step;
    private bool _doubleSided;

    /// <summary>Opaque, single-sided and depth-tested: the state at the start of each view.</summary>
    public void Reset()
    {
        _blend = Blend.Solid;
        _step = DrawStep.Body;
        _doubleSided = false;
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Gl.SetDepthTest(Gl.lessOrEqual);
    }

    /// <summary>Restores the state that Raylib expects for its own drawing.</summary>
    public void Leave()
    {
        // Reset does not touch the colour mask, so this first lifts one that a lid or a hidden
        // silhouette has set.
        Switch(Blend.Solid, DrawStep.Body);
        Reset();
        Gl.SetBlend(Gl.sourceAlpha, Gl.oneMinusSourceAlpha, Gl.sourceAlpha, Gl.oneMinusSourceAlpha);
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
    }

    public void Use(Material material, DrawStep step)
    {
        // Outside the body step the material's blend is ignored, so a difference in it alone
        // causes no switch there.
        if (step != _step || (material.blend != _blend && step == DrawStep.Body))
            Switch(material.blend, step);
        bool doubleSided = step != DrawStep.Body || material.doubleSided;
        if (doubleSided == _doubleSided)
            return;
        _doubleSided = doubleSided;
        if (doubleSided)
            Rlgl.DisableBackfaceCulling();
        else
            Rlgl.EnableBackfaceCulling();
    }

    private void Switch(Blend blend, DrawStep step)
    {
        if (_step == DrawStep.HiddenSilhouette)
            Rlgl.ColorMask(true, true, true, true);
        _step = step;
        SetBlend(step == DrawStep.Body ? blend : Blend.Solid);
        Gl.SetDepthTest(step is DrawStep.HiddenSilhouette or DrawStep.HiddenOutline ? Gl.greater : Gl.lessOrEqual);
        if (step == DrawStep.Body)
            return;
        Rlgl.DisableDepthMask(); // so that the outline does not hide the body, which is drawn later
        // Must follow SetBlend, which lifts the mask when the previous blend was a lid. Only alpha
        // is written here.
        if (step == DrawStep.HiddenSilhouette)
            Rlgl.ColorMask(false, false, false, true);
        if (step != DrawStep.HiddenOutline)
            return;
        Rlgl.EnableColorBlend();
        // The alpha already in the frame decides the mix: 1 shows the new colour, 0 keeps the old
        // one. That alpha itself stays unchanged.
        Gl.SetBlend(Gl.targetAlpha, Gl.oneMinusTargetAlpha, Gl.zero, Gl.one);
    }

    private void SetBlend(Blend blend)
    {
        if (_blend == Blend.Lid)
            Rlgl.ColorMask(true, true, true, true);
        _blend = blend;
        if (blend is Blend.Solid or Blend.Lid)
        {
            Rlgl.DisableColorBlend();
            Rlgl.EnableDepthMask();
            // A lid fills the depth buffer but leaves no colour.
            if (blend == Blend.Lid)
                Rlgl.ColorMask(false, false, false, false);
            return;
        }
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthMask();
        if (blend == Blend.Light)
            Gl.SetBlend(Gl.sourceAlpha, Gl.one, Gl.zero, Gl.one);
        else
            Gl.SetBlend(Gl.sourceAlpha, Gl.oneMinusSourceAlpha, Gl.one, Gl.oneMinusSourceAlpha);
    }
}
