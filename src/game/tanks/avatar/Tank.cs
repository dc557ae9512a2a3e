namespace Game.Avatar;

/// <summary>
/// The visual part of a tank: models, turrets, muzzles and movement settings. It is pooled, and attached to a tank of the match or
/// shown in a menu. When the tank is destroyed, the avatar stays behind as a wreck.
/// </summary>
public sealed class Tank : RecycleableBehaviour<Tank>
{
    private const float wreckDuration = 10;
    private const float wreckHeight = 0.35f; // flattened, so that tanks driving over it stay on top
    private const float hiddenByWalls = 4;
    private const float shownThroughWalls = 8; // depth comparison functions
    private const double never = double.PositiveInfinity;
    private const float repeatedFlash = 0.35f;

    /// <summary>Rotated to the aim direction.</summary>
    public List<Transform> turretTransforms = [];

    /// <summary>Matches the tank's weapons by index.</summary>
    public List<Weapon> weapons = [];

    /// <summary>Switched off on a wreck.</summary>
    public SceneObject[] lights = [];
    public float colliderRadius = 0.85f;

    public TankMovement movement { get; private set; } = null!;

    private static RecycleableBehaviourLoader<Tank>? _tankAvatarLoader;

    private readonly List<MeshRenderer> _renderers = [];
    private readonly List<MeshRenderer> _skinRenderers = []; // renderers without a material of their own; they show the skin
    private readonly List<Material?> _defaultMaterials = []; // by renderer index
    private readonly List<Material> _extraMaterials = []; // copies, as each tank is tinted in its team's colour
    private System.Numerics.Vector3 _defaultScale;
    private Color _ownColor = Color.white;
    private Material? _skinMaterial;
    private Material? _replacementMaterial;
    private int _renderingLayer = Layers.none;
    private double _swapEndTime = never;
    private double _wreckEndTime = never;
    private Color _flash;
    private float _flashDuration;

    public static void LoadTankAvatars() => _tankAvatarLoader = new("");

    public static void UnloadTankAvatars() => _tankAvatarLoader = null;

    /// <summary>Null if the template is not among the loaded resources.</summary>
    public static Tank? GetAvatar(Tank? template) => _tankAvatarLoader?.GetObject(template);

    /// <summary>Makes one avatar for later, of a kind with fewer than this many. False when all have enough.</summary>
    internal static bool Reserve(int copies) => _tankAvatarLoader?.Reserve(copies) == true;

    protected override void OnCreate()
    {
        movement = GetComponent<TankMovement>()!;
        _defaultScale = transform.localScale;
        GetComponentsBelow(_renderers);
        foreach (var renderer in _renderers)
            if (renderer.material == null)
                _skinRenderers.Add(renderer);
        foreach (var weapon in weapons)
            weapon.CreateMuzzleFlash(transform);
        CopyMaterials();
    }

    private void CopyMaterials()
    {
        var copies = new Dictionary<Material, Material>();
        foreach (var renderer in _renderers)
        {
            if (renderer.material is not { } original)
            {
                _defaultMaterials.Add(null);
                continue;
            }
            if (!copies.TryGetValue(original, out var copy))
            {
                copies[original] = copy = Asset.Copy(original);
                _extraMaterials.Add(copy);
            }
            renderer.material = copy;
            _defaultMaterials.Add(copy);
        }
        if (_extraMaterials.Count > 0)
            _ownColor = _extraMaterials[0].color;
    }

    protected override void OnRemove()
    {
        foreach (var material in _extraMaterials)
            SceneObject.Destroy(material);
    }

    /// <summary>Attaches the avatar to a tank of the match, whose transform it then moves.</summary>
    public void Initialize(TankComponents.Tank tank, Material? skin)
    {
        transform.SetParent(tank.transform, keepWorld: false);
        transform.localPosition = default;
        transform.localRotation = System.Numerics.Quaternion.Identity;
        Initialize(skin);
        movement.transform = tank.transform;
        movement.stats = tank.stats;
        movement.velocity = default;
    }

    /// <summary>For an avatar that is only displayed, as in a menu.</summary>
    public void Initialize(Material? skin)
    {
        if (skin != null && !EffectsManager.isUnseen)
        {
            SceneObject.Destroy(_skinMaterial);
            _skinMaterial = Asset.Copy(skin);
            SetSkin(_skinMaterial);
        }
        foreach (var weapon in weapons)
            weapon.Reset();
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        EndSwap();
        for (int i = 0; i < _renderers.Count; i++)
            _renderers[i].material = _defaultMaterials[i];
        SceneObject.Destroy(_skinMaterial);
        _skinMaterial = _replacementMaterial = null;
        _wreckEndTime = never;
        foreach (var light in lights)
            light.SetActive(true);
        transform.localScale = _defaultScale; // it may be returned while it still scales up in the spawn capsule
    }

    protected override void OnUpdate()
    {
        if (_swapEndTime <= Time.time)
            EndSwap();
        else if (_swapEndTime != never)
            LayOver(fadingFlash);
        if (_wreckEndTime <= Time.time)
            recycler.DeactivateObject(this);
        if (_swapEndTime == never && _wreckEndTime == never)
            Sleep();
    }

    // Appearance.

    public bool invisible
    {
        set
        {
            if (value)
                EndSwap();
            sceneObject.SetActive(!value);
        }
    }

    public void SetSkin(Material material)
    {
        foreach (var renderer in _skinRenderers)
            renderer.material = material;
    }

    public void Damage(Material? material, float duration) => Flash(material, duration);

    public void Heal(Material? material, float duration) => Flash(material, duration);

    private void Flash(Material? material, float duration)
    {
        if (material != null && isActive && transform.parent != null && !EffectsManager.isUnseen)
            TemporarySwapMaterial(material, duration);
    }

    /// <summary>
    /// Tints the tank with the material's colour and fades out. A flash that follows before the last one has faded only renews what is
    /// left of it, down to a limit, so that the tank stays recognisable when it is hurt or healed all the time.
    /// </summary>
    private void TemporarySwapMaterial(Material material, float duration)
    {
        float strength = material.color.a;
        if (_swapEndTime != never && _swapEndTime > Time.time)
            strength = MathF.Max(strength * repeatedFlash, fadingFlash.a);
        _flash = material.color.WithAlpha(strength);
        _flashDuration = duration;
        _swapEndTime = Time.time + duration;
        LayOver(_flash);
        Wake();
    }

    private Color fadingFlash => _flash.WithAlpha(_flash.a * (float)(_swapEndTime - Time.time) / _flashDuration);

    private void EndSwap()
    {
        if (_swapEndTime == never)
            return;
        _swapEndTime = never;
        LayOver(Color.clear);
    }

    private void LayOver(Color color)
    {
        _skinMaterial?.SetColor(ShaderProperty.flash, color);
        foreach (var material in _extraMaterials)
            material.SetColor(ShaderProperty.flash, color);
    }

    /// <summary>For effects that cover the whole tank. Today's game has none.</summary>
    public void SetReplacementMaterial(Material material)
    {
        _replacementMaterial = material;
        RefreshRendererMaterials();
    }

    public void ClearReplacementMaterial()
    {
        _replacementMaterial = null;
        RefreshRendererMaterials();
    }

    public void RefreshRendererMaterials()
    {
        for (int i = 0; i < _renderers.Count; i++)
            _renderers[i].material = _replacementMaterial ?? _defaultMaterials[i] ?? _skinMaterial;
    }

    private void SetMaterial(Material? material)
    {
        foreach (var renderer in _renderers)
            renderer.material = material;
    }

    /// <summary>Turns the avatar into a burnt-out wreck that is removed after a while.</summary>
    public void Explode(Material? material)
    {
        if (transform.parent == null)
            return;
        transform.SetParent(null);
        transform.localScale *= new System.Numerics.Vector3(1, 1, wreckHeight);
        EndSwap();
        if (material != null)
            SetMaterial(material);
        foreach (var weapon in weapons)
            weapon.Reset();
        foreach (var light in lights)
            light.SetActive(false);
        sceneObject.SetActive(true);
        DelayedDeactivate();
    }

    private void DelayedDeactivate()
    {
        _wreckEndTime = Time.time + wreckDuration;
        Wake();
    }

    /// <summary>Called before each player's camera renders: applies the team colour that this player sees.</summary>
    /// <param name="ui">Draws the tank over everything else, while its owner watches it level up.</param>
    /// <param name="own">The tank belongs to this player and keeps its original colour.</param>
    public void OnTeamCameraBeginRender(bool teammate, bool ui, bool own = false)
    {
        var sideColor =
            own ? _ownColor
            : teammate ? TankPlayerTeam.teammateColor
            : TankPlayerTeam.enemyColor;
        float depthTest = teammate ? shownThroughWalls : hiddenByWalls;
        Mark(_skinMaterial, sideColor, depthTest);
        foreach (var material in _extraMaterials)
            Mark(material, sideColor, depthTest);
        SetLayer(ui ? Layers.overlay : Layers.none);
    }

    private static void Mark(Material? material, Color color, float depthTest)
    {
        if (material == null)
            return;
        material.color = color;
        material.SetFloat(ShaderProperty.outlineDepthTest, depthTest);
    }

    private void SetLayer(int layer)
    {
        if (_renderingLayer == layer)
            return;
        _renderingLayer = layer;
        foreach (var renderer in _renderers)
            renderer.sceneObject.layer = layer;
    }

    public void SetOutlineColor(Color color)
    {
        if (_skinMaterial != null)
            _skinMaterial.color = color;
        foreach (var material in _extraMaterials)
            material.color = color;
    }

    protected override void OnEditorDraw()
    {
        EditorView.space = transform.worldMatrix;
        EditorView.color = new(0, 1, 0);
        EditorView.DrawSphere(default, colliderRadius);
    }
}
