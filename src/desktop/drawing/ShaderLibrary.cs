namespace Desktop;

/// <summary>The shaders of content/shaders, compiled when they are first needed.</summary>
internal sealed class ShaderLibrary
{
    private const string fallback = "toy";
    private readonly Dictionary<(string name, bool closeUp), ShaderProgram> _programs = [];

    /// <summary>Menus draw few, large things: where a shader has a finer twin, named like "toyCloseUp", it serves there.</summary>
    public ShaderProgram Get(string name, bool closeUp)
    {
        if (_programs.TryGetValue((name, closeUp), out var known)) return known;
        var finer = name + "CloseUp";
        return _programs[(name, closeUp)] = closeUp && File.Exists(PathOf(finer + ".fs")) ? Load(finer) : Load(name);
    }

    private ShaderProgram Load(string name)
    {
        if (!File.Exists(PathOf(name + ".fs")))
        {
            Log.Error("No shader of this name: " + name);
            return Load(fallback);
        }
        var fragment = File.ReadAllText(PathOf(name + ".fs"));
        var program = new ShaderProgram(File.ReadAllText(PathOf(VertexFile(name, fragment))), fragment);
        if (!program.isValid) Log.Error("Shader does not compile: " + name);
        return program;
    }

    /// <summary>A shader has vertices of its own or shares those that its first lines name: #pragma vertices ground.</summary>
    private static string VertexFile(string name, string fragment)
    {
        const string mark = "#pragma vertices ";
        int at = fragment.IndexOf(mark, StringComparison.Ordinal);
        if (at < 0) return name + ".vs";
        at += mark.Length;
        return fragment[at..fragment.IndexOf('\n', at)].Trim() + ".vs";
    }

    private static string PathOf(string file) => Resources.GetPath("shaders/" + file);
}
