namespace Utilities.Recycling;

/// <summary>A settings asset that lists the templates of a folder by index. The game does not use it.</summary>
public abstract class TemplateCollection<T, U> : SingletonAsset<T>
    where T : TemplateCollection<T, U>
    where U : Component
{
    public string directory = "";

    private U[] _templates = [];

    /// <summary>Null for an unknown index.</summary>
    public U? this[int index] => index >= 0 && index < _templates.Length ? _templates[index] : null;

    protected override void OnLoaded() => _templates = [.. Resources.LoadAll<U>(directory)];

    /// <summary>Returns -1 for an unknown template.</summary>
    public int GetTemplateIndex(U? template) => Array.FindIndex(_templates, known => known == template);
}
