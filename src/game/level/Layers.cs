namespace Game;

/// <summary>The numbers of the layers that <c>content/layers.sheet</c> names and explains.</summary>
public static class Layers
{
    /// <summary>The layer of an object for which content sets none. It has no name in the sheet.</summary>
    public const int none = 0;

    public const int pit = 4;
    public const int overlay = 5;
    public const int remoteTank = 8;
    public const int localTank = 9;
    public const int dropFence = 10;
    public const int floor = 11;
    public const int wall = 12;
    public const int block = 13;
    public const int localHoming = 14;
    public const int staticResource = 15;
    public const int area = 16;
    public const int barrier = 17;
    public const int explosive = 18;
    public const int remoteHoming = 19;
    public const int localProjectile = 20;
    public const int remoteProjectile = 21;
    public const int lowBlock = 22;
    public const int pickup = 23;
    public const int gate = 24;
    public const int remoteNPCTank = 25;
    public const int localNPCTank = 26;
    public const int tree = 27;
    public const int mine = 28;

    /// <summary>A bit for each layer, as physics queries and cameras take them. Keep a mask of several in a static readonly field.</summary>
    public static int Mask(params ReadOnlySpan<int> layers)
    {
        int mask = 0;
        foreach (int layer in layers)
            mask |= Mask(layer);
        return mask;
    }

    public static int Mask(int layer) => 1 << layer;
}
