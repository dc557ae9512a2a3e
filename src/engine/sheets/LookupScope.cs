namespace Engine;

/// <summary>Where a name is looked up from: the folder of the sheet; in a template or scene also the object and its tree's names.</summary>
internal readonly record struct LookupScope(string folder, SceneObject? owner = null, TreeNames? names = null);
