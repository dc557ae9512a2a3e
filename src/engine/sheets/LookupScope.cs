namespace Engine;

/// <summary>From where a name is looked up: the folder of the sheet; in a template or scene also the object and the names around it.</summary>
internal readonly record struct LookupScope(string folder, SceneObject? owner = null, TreeNames? names = null);
