namespace Game;

/// <summary>Shows a set of renderers in another material for a moment, as when something is hit.</summary>
public sealed class MaterialSwap : Component
{
    private readonly record struct MaterialSwapRenderer(Renderer? renderer, Material? material);

    public Material swapMaterial = null!;

    /// <summary>In seconds.</summary>
    public float swapDuration;
    public Renderer[] renderers = [];

    private const int spareEntries = 10;
    private List<MaterialSwapRenderer> _swapRenderers = [];

    /// <summary>Begins again when it is already running.</summary>
    public void Swap()
    {
        if (!isActive)
            return;
        StopRoutines();
        StartRoutine(ShowSwapMaterial());
    }

    public void ResetToDefaultMaterial()
    {
        StopRoutines();
        foreach (var entry in _swapRenderers)
            if (entry.renderer != null)
                entry.renderer.material = entry.material;
    }

    public void AddRenderer(Renderer renderer) => _swapRenderers.Add(new(renderer, renderer.material));

    public void RemoveRenderer(Renderer renderer)
    {
        int index = _swapRenderers.FindIndex(entry => entry.renderer == renderer);
        if (index >= 0)
            _swapRenderers.RemoveAt(index);
    }

    /// <summary>Remembers the present materials, for renderers that have changed theirs.</summary>
    public void SampleDefaultMaterials()
    {
        for (int i = 0; i < _swapRenderers.Count; i++)
            _swapRenderers[i] = _swapRenderers[i] with { material = _swapRenderers[i].renderer.OrNull()?.material };
    }

    public void SetMaterialPropertyBlock(PropertyBlock properties)
    {
        foreach (var entry in _swapRenderers)
            if (entry.renderer != null)
                entry.renderer.SetPropertyBlock(properties);
    }

    protected override void OnCreate()
    {
        _swapRenderers = new(renderers.Length + spareEntries);
        foreach (var renderer in renderers)
            _swapRenderers.Add(new(renderer, renderer.OrNull()?.material));
    }

    /// <summary>Hiding ends the routine, which would leave the swapped material for the next time it is shown.</summary>
    protected override void OnDisable() => ResetToDefaultMaterial();

    private Steps ShowSwapMaterial()
    {
        foreach (var entry in _swapRenderers)
            if (entry.renderer != null)
                entry.renderer.material = swapMaterial;
        yield return Wait.Seconds(swapDuration);
        ResetToDefaultMaterial();
    }
}
