namespace Desktop;

/// <summary>The shaders of content/shaders, compiled when they are first needed.</summary>
internal sealed class ShaderLibrary
{
    private const string fallback = "toy";
    private readonly Dictionary<(string name, bool closeUp), ShaderProgram> _programs = [];

    /// <summary>Menus use a shader's detailed variant, if it has one: named like "toyCloseUp", or by a line #pragma closeUp.</summary>
    public ShaderProgram Get(string name, bool closeUp)
    {
        if (_programs.TryGetValue((name, closeUp), out var known))
            return known;
        return _programs[(name, closeUp)] = closeUp && FindFiner(name) is { } finer ? Get(finer, closeUp: false) : Load(name);
    }

    private static string? FindFiner(string name)
    {
        if (File.Exists(PathOf(name + "CloseUp.fs")))
            return name + "CloseUp";
        return File.Exists(PathOf(name + ".fs")) ? ReadPragma(File.ReadAllText(PathOf(name + ".fs")), "closeUp")?[0] : null;
    }

    private ShaderProgram Load(string name)
    {
        if (!File.Exists(PathOf(name + ".fs")))
        {
            Log.Error("No Shader Of This Name: " + name);
            return Get(fallback, closeUp: false);
        }
        var fragments = File.ReadAllText(PathOf(name + ".fs"));
        var program = new ShaderProgram(ReadVertices(name, fragments), fragments);
        if (!program.isValid)
            Log.Error("Shader Does Not Compile: " + name);
        return program;
    }

    /// <summary>A shader has its own .vs file, or shares another's: "#pragma vertices toy TREAD" uses toy.vs with TREAD defined.</summary>
    private static string ReadVertices(string name, string fragments)
    {
        var words = ReadPragma(fragments, "vertices") ?? [name];
        var source = File.ReadAllText(PathOf(words[0] + ".vs"));
        int firstLine = source.IndexOf('\n') + 1;
        return source[..firstLine] + string.Concat(words.Skip(1).Select(word => $"#define {word}\n")) + source[firstLine..];
    }

    private static string[]? ReadPragma(string source, string name)
    {
        var mark = $"#pragma {name} ";
        int from = source.IndexOf(mark, StringComparison.Ordinal) + mark.Length;
        return from < mark.Length
            ? null
            : source[from..source.IndexOf('\n', from)].Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    }

    private static string PathOf(string file) => Resources.GetPath("shaders/" + file);
}
