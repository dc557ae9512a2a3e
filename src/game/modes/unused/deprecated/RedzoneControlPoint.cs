namespace Game;

/// <summary>Does nothing. Old arenas may contain it.</summary>
public sealed class RedzoneControlPoint : Component;
