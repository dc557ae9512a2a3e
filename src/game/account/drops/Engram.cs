namespace Game;

/// <summary>A small reward; players keep any number and open all at once.</summary>
public sealed class Engram : Drop<Engram>;
