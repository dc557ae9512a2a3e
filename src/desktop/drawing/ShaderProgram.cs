/*
 * Wraps one GPU program and keeps track of the uniform values it holds, so that only changes are
 * uploaded. The constructor looks up locations and scans the source for material properties with
 * their defaults. Afterwards Bind must come first, because the setters write to whichever program
 * is enabled; Place, SetPaints and SetProperties then supply the values of each item. OpenGL keeps
 * uniforms per program, which is why the remembered values stay right while other shaders are in
 * use.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Raylib_cs;

namespace Desktop;

/// <summary>A compiled shader. Materials may set its uniforms whose names begin with an underscore.</summary>
internal sealed unsafe partial class ShaderProgram
{
    /// <summary>
    /// The constructor writes these units into the samplers, so textures must be bound to the same
    /// numbers, as ItemDrawer does for the main one.
    /// </summary>
    public const int mainTextureUnit = 0;
    public const int bakedLightUnit = 10;
    public const int shadowMapUnit = 11;
    public const int grainUnit = 12;

    private struct Property
    {
        public int id;
        public int location;
        public int parts;
        public Vector4 initial;
        /// <summary>
        /// What the program holds now. SetProperties updates it through a ref, since a copy of the
        /// struct would lose the change.
        /// </summary>
        public Vector4 current;
    }

    private readonly uint _program;
    private readonly Property[] _properties;
    /// <summary>
    /// Locations are negative when the shader does not use the uniform.
    /// </summary>
    private readonly int _mvp;
    private readonly int _model;
    private readonly int _paints;
    /// <summary>
    /// Runs parallel to FrameValues.names: the index of a name is also the index passed to
    /// frame.Set.
    /// </summary>
    private readonly int[] _frameLocations = new int[FrameValues.names.Length];

    public readonly bool readsTexture;

    /// <summary>The FrameValues.number whose values are set.</summary>
    private int _frame = -1;

    public ShaderProgram(string vertexSource, string fragmentSource)
    {
        var shader = Raylib.LoadShaderFromMemory(vertexSource, fragmentSource);
        _program = shader.Id;
        _mvp = Raylib.GetShaderLocation(shader, "mvp");
        _model = Raylib.GetShaderLocation(shader, "matModel");
        _paints = Raylib.GetShaderLocation(shader, "paints");
        for (int i = 0; i < _frameLocations.Length; i++)
            _frameLocations[i] = Raylib.GetShaderLocation(shader, FrameValues.names[i]);
        _properties = FindProperties(shader, vertexSource + fragmentSource);
        // Has to precede SetUnit, which writes to the enabled program.
        Rlgl.EnableShader(_program);
        SetUnit(shader, "lightMap", bakedLightUnit);
        SetUnit(shader, "sunDepth", shadowMapUnit);
        SetUnit(shader, "grain", grainUnit);
        readsTexture = SetUnit(shader, "_MainTex", mainTextureUnit);
    }

    /// <summary>
    /// Raylib falls back to its default shader when compiling fails, so a nonzero id alone proves
    /// nothing.
    /// </summary>
    public bool isValid => _program != 0 && _program != Rlgl.GetShaderIdDefault();
    public bool hasPaints => _paints >= 0;

    public void Bind(in FrameValues frame)
    {
        Rlgl.EnableShader(_program);
        // The first Bind of a frame uploads its values, and later ones only enable the program.
        // Changed values therefore need a new number to be noticed.
        if (_frame == frame.number)
            return;
        _frame = frame.number;
        for (int i = 0; i < _frameLocations.Length; i++)
            if (_frameLocations[i] >= 0)
                frame.Set(i, _frameLocations[i]);
    }

    public void Place(in Matrix4x4 model, in Matrix4x4 modelToClip)
    {
        Gl.SetUniform(_mvp, modelToClip);
        if (_model >= 0)
            Gl.SetUniform(_model, model);
    }

    public void SetPaints(ReadOnlySpan<Engine.Color> paints)
    {
        var values = stackalloc Vector3[8];
        // Always fills all eight entries, so none remain from a longer list before: three paints
        // are followed by five whites. Alpha is dropped, and paints after the eighth are ignored.
        for (int i = 0; i < 8; i++)
            values[i] = i < paints.Length ? new(paints[i].r, paints[i].g, paints[i].b) : Vector3.One;
        Rlgl.SetUniform(_paints, values, (int)ShaderUniformDataType.Vec3, 8);
    }

    /// <summary>
    /// Sets each uniform from the first that has it: the renderer's property block for this material, the renderer's own block, the
    /// material, the shader's default.
    /// </summary>
    public void SetProperties(in DrawItem item)
    {
        for (int i = 0; i < _properties.Length; i++)
        {
            ref var property = ref _properties[i];
            // Alpha comes from the item alone; blocks and materials cannot override it. A single
            // number fills all four components, as 0.5 becomes (0.5, 0.5, 0.5, 0.5), and the
            // upload reads as many as the uniform has.
            var value =
                property.id == ShaderProperty.alpha
                    ? new(item.alpha)
                    : Look(item.ofMaterial, property.id) ?? Look(item.ofRenderer, property.id) ?? Look(item.material, property);
            if (value == property.current)
                continue;
            property.current = value;
            Rlgl.SetUniform(property.location, &value, TypeOf(property.parts), 1);
        }
    }

    /// <summary>
    /// Null means not found, which lets the ?? chain in SetProperties go on to the next source.
    /// </summary>
    private static Vector4? Look(PropertyBlock? block, int id) =>
        block is not null && block.Find(id) is >= 0 and var at ? block.entries[at].vector : null;

    private static Vector4 Look(Engine.Material material, in Property property)
    {
        // These three are fields of the material, so they are answered before the search by name,
        // where floats come before colours.
        if (property.id == ShaderProperty.color)
            return ToVector(material.color);
        if (property.id == ShaderProperty.mainTexturePlace)
            return new(material.textureScale, material.textureOffset.X, material.textureOffset.Y);
        if (property.id == ShaderProperty.outlineWidth)
            return new(material.outline);
        var name = ShaderProperty.GetName(property.id);
        if (material.floats.TryGetValue(name, out float number))
            return new(number);
        if (material.colors.TryGetValue(name, out var color))
            return ToVector(color);
        return property.initial;
    }

    private static Vector4 ToVector(Engine.Color color) => new(color.r, color.g, color.b, color.a);

    private static int TypeOf(int parts) =>
        parts switch
        {
            1 => (int)ShaderUniformDataType.Float,
            2 => (int)ShaderUniformDataType.Vec2,
            3 => (int)ShaderUniformDataType.Vec3,
            _ => (int)ShaderUniformDataType.Vec4,
        };

    private static bool SetUnit(Shader shader, string name, int unit)
    {
        // Compilers drop uniforms that do not affect the output, so a declared sampler can still
        // be missing here.
        int location = Raylib.GetShaderLocation(shader, name);
        if (location < 0)
            return false;
        Rlgl.SetUniform(location, &unit, (int)ShaderUniformDataType.Int, 1);
        return true;
    }

    /// <summary>Reads the default values from the source, as in: uniform vec4 _Color = vec4(1.0, 1.0, 1.0, 1.0);</summary>
    private static Property[] FindProperties(Shader shader, string source)
    {
        var found = new List<Property>();
        foreach (Match match in PropertyLine().Matches(source))
        {
            int location = Raylib.GetShaderLocation(shader, match.Groups["name"].Value);
            if (location < 0)
                continue;
            // The last character is the count: "vec3" gives '3' - '0' = 3.
            int parts = match.Groups["type"].Value is "float" ? 1 : match.Groups["type"].Value[^1] - '0';
            // The invariant culture reads "0.5" alike on systems that write a decimal comma.
            var numbers = Number()
                .Matches(match.Groups["value"].Value)
                .Select(n => float.Parse(n.Value, CultureInfo.InvariantCulture))
                .ToArray();
            // One number fills every component, as vec4(1.0) does in GLSL. Several go in order and
            // leave the rest zero: vec2(1.0, 2.0) gives (1, 2, 0, 0). No default gives zeros, and
            // more than four numbers would fail.
            var initial = numbers.Length == 1 ? new Vector4(numbers[0]) : default;
            for (int i = 0; i < numbers.Length && numbers.Length > 1; i++)
                initial[i] = numbers[i];
            int id = ShaderProperty.GetId(match.Groups["name"].Value);
            // NaN equals nothing, not even itself, so the first SetProperties uploads each value.
            found.Add(
                new()
                {
                    id = id,
                    location = location,
                    parts = parts,
                    initial = initial,
                    current = new(float.NaN),
                }
            );
        }
        return [.. found];
    }

    /// <summary>
    /// The optional vec prefix is matched outside the value group; otherwise the 4 of "vec4(" would
    /// be read as the first number. Samplers do not match.
    /// </summary>
    [GeneratedRegex(@"uniform\s+(?<type>float|vec[234])\s+(?<name>_\w+)\s*(=\s*(vec[234])?(?<value>[^;]*))?;")]
    private static partial Regex PropertyLine();

    /// <summary>
    /// Needs a digit before the decimal point, so defaults are written 0.5 rather than .5.
    /// </summary>
    [GeneratedRegex(@"-?\d+(\.\d+)?")]
    private static partial Regex Number();
}
