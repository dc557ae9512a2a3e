namespace Utilities.Recycling;

/// <summary>The templates of a folder by number, kept in a settings asset.</summary>
public abstract class TemplateCollection<T, U> : SingletonAsset<T>
    where T : TemplateCollection<T, U>
    where U : Component
{
    public string directory = "";

    private U[] _templates = [];

    /// <summary>None for a number that no template has.</summary>
    public U? this[int index] => index >= 0 && index < _templates.Length ? _templates[index] : null;

    protected override void OnLoaded() => _templates = [.. Resources.LoadAll<U>(directory)];

    /// <summary>-1 when the template is not among these.</summary>
    public int GetTemplateIndex(U? template) => Array.FindIndex(_templates, known => known == template);
}
