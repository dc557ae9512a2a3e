namespace Engine;

/// <summary>A key that went down, or letters that were typed.</summary>
/// <param name="key">None for letters.</param>
public readonly record struct Stroke(Key key, string letters);
