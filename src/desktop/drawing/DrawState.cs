namespace Desktop;

/// <summary>Blending, culling and depth of what is drawn next; it only tells OpenGL what changes.</summary>
internal sealed class DrawState
{
    private Blend _blend;
    private bool _doubleSided, _outline, _throughWalls;

    /// <summary>Solid, one-sided, tested for depth: what the first thing of a picture needs.</summary>
    public void Reset()
    {
        (_blend, _doubleSided, _outline, _throughWalls) = (Blend.Solid, false, false, false);
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
        Gl.SetDepthTest(Gl.lessOrEqual);
    }

    /// <summary>As Raylib expects to find things when it draws itself.</summary>
    public void Leave()
    {
        SetBlend(Blend.Solid);
        Reset();
        Gl.SetBlend(Gl.sourceAlpha, Gl.oneMinusSourceAlpha, Gl.sourceAlpha, Gl.oneMinusSourceAlpha);
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
    }

    public void Use(Material material, bool outline, bool throughWalls)
    {
        // An outline lies behind everything that is drawn after it, so it leaves no depth.
        if (outline != _outline || (material.blend != _blend && !outline)) Switch(material.blend, outline);
        bool doubleSided = outline || material.doubleSided;
        if (doubleSided != _doubleSided)
        {
            _doubleSided = doubleSided;
            if (doubleSided) Rlgl.DisableBackfaceCulling(); else Rlgl.EnableBackfaceCulling();
        }
        throughWalls &= outline;
        if (throughWalls != _throughWalls)
        {
            _throughWalls = throughWalls;
            Gl.SetDepthTest(throughWalls ? Gl.always : Gl.lessOrEqual);
        }
    }

    private void Switch(Blend blend, bool outline)
    {
        _outline = outline;
        SetBlend(outline ? Blend.Solid : blend);
        if (outline) Rlgl.DisableDepthMask();
    }

    private void SetBlend(Blend blend)
    {
        if (_blend == Blend.Lid) Rlgl.ColorMask(true, true, true, true);
        _blend = blend;
        if (blend is Blend.Solid or Blend.Lid)
        {
            Rlgl.DisableColorBlend();
            Rlgl.EnableDepthMask();
            if (blend == Blend.Lid) Rlgl.ColorMask(false, false, false, false);
            return;
        }
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthMask();
        if (blend == Blend.Light) Gl.SetBlend(Gl.sourceAlpha, Gl.one, Gl.zero, Gl.one);
        else Gl.SetBlend(Gl.sourceAlpha, Gl.oneMinusSourceAlpha, Gl.one, Gl.oneMinusSourceAlpha);
    }
}
