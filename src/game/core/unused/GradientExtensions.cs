namespace Utilities;

/// <summary>Fills a texture with a horizontal gradient. The game does not use it.</summary>
public static class GradientExtensions
{
    /// <summary>Fills from left to right.</summary>
    public static void FillTexture(this Gradient gradient, Texture texture)
    {
        for (int column = 0; column < texture.width; column++)
            FillColumn(texture, column, gradient.Evaluate(GetShare(texture, column)));
        texture.Changed();
    }

    /// <summary>Fills from right to left, with a cosine ease at both ends.</summary>
    public static void FillTextureRadial(this Gradient gradient, Texture texture)
    {
        for (int column = 0; column < texture.width; column++)
        {
            float time = MathF.Cos(MathF.PI * GetShare(texture, column)) * 0.5f + 0.5f;
            Log.Info(time.ToString());
            FillColumn(texture, column, gradient.Evaluate(time));
        }
        texture.Changed();
    }

    private static float GetShare(Texture texture, int column) => column / Math.Max(texture.width - 1f, 1);

    private static void FillColumn(Texture texture, int column, Color32 color)
    {
        texture.pixels ??= new Color32[texture.width * texture.height];
        for (int pixel = column; pixel < texture.pixels.Length; pixel += texture.width)
            texture.pixels[pixel] = color;
    }
}
