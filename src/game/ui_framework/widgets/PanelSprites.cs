using System.Numerics;

namespace Game.UI;

/// <summary>The drop shadow behind a panel, with an optional outline.</summary>
public sealed class PanelShadow : Sprite
{
    private const float overlap = 2;

    /// <summary>The corner radius of the panel.</summary>
    public float radius;
    public float blur = 7;

    /// <summary>How far the shadow is moved down.</summary>
    public float drop = 6;
    public float strength = 0.38f;

    /// <summary>The width of the outline; 0 for none.</summary>
    public float ring;

    protected override void OnAfterDeserialize()
    {
        base.OnAfterDeserialize();
        // Nine-slice: beyond the corners, the shadow hardly changes along the edges.
        float corner = radius + blur,
            side = 2 * corner + 2;
        margin = MathF.Ceiling(MathF.Max(ring, 2 * blur + drop));
        size = new(side + 2 * margin);
        border = new Vector4(margin + corner);
        // The part behind the panel is cut out, because transparent pixels cost nothing to draw.
        float hidden = side - 2 * overlap,
            round = radius - overlap,
            straight = hidden - 2 * round;
        drawing = FormattableString.Invariant(
            $"""
            <filter id='soft' x='-1' y='-1' width='3' height='3'><feGaussianBlur stdDeviation='{blur}'/></filter>
            <clipPath id='around'><path clip-rule='evenodd' d='M0 0h{size.X}v{size.Y}h-{size.X}zM{margin + overlap + round} {margin
                + overlap}h{straight}a{round} {round} 0 0 1 {round} {round}v{straight}
              a{round} {round} 0 0 1 -{round} {round}h-{straight}a{round} {round} 0 0 1 -{round} -{round}v-{straight}a{round} {round} 0 0 1 {round} -{round}z'/></clipPath>
            <g clip-path='url(#around)'>
            <rect x='{margin}' y='{margin
                + drop}' width='{side}' height='{side}' rx='{radius}' fill='#0c0e22' fill-opacity='{strength}' filter='url(#soft)'/>
            <rect x='{margin - ring}' y='{margin - ring}' width='{side + 2 * ring}' height='{side + 2 * ring}' rx='{radius
                + ring}' fill='#14172f' fill-opacity='{(ring > 0 ? 1 : 0)}'/>
            </g>
            """
        );
    }
}

/// <summary>The bevel on a panel of any colour: a highlight along the top edge and a darker lip at the bottom.</summary>
public sealed class PanelBevel : Sprite
{
    public float radius;

    /// <summary>The height of the lip.</summary>
    public float lip = 4;

    /// <summary>The width of the highlight.</summary>
    public float rim = 2;

    /// <summary>The colour of the lip.</summary>
    public Color shade = new Color32(0x14, 0x17, 0x30, 140);

    protected override void OnAfterDeserialize()
    {
        base.OnAfterDeserialize();
        float side = 2 * radius + 2,
            face = side - lip;
        size = new(side);
        border = new Vector4(radius);
        drawing = FormattableString.Invariant(
            $"""
            <clipPath id='top'><rect width='{side}' height='{radius * 0.9f}'/></clipPath>
            <path fill='{(Color32)shade.WithAlpha(1)}' fill-opacity='{shade.a}' d='M0 {face
                - radius}v{lip}a{radius} {radius} 0 0 0 {radius} {radius}h2a{radius} {radius} 0 0 0 {radius} -{radius}v-{lip}
              a{radius} {radius} 0 0 1 -{radius} {radius}h-2a{radius} {radius} 0 0 1 -{radius} -{radius}z'/>
            <rect x='{rim / 2}' y='{rim / 2}' width='{side - rim}' height='{side}' rx='{radius
                - rim / 2}' fill='none' stroke='white' stroke-opacity='{(rim > 0 ? 0.22f : 0)}' stroke-width='{rim}' clip-path='url(#top)'/>
            """
        );
    }
}

/// <summary>The gloss on the upper part of a button's face.</summary>
public sealed class ButtonGloss : Sprite
{
    private const float inset = 3;
    private const float strength = 0.18f;
    private const float share = 0.42f;

    /// <summary>The corner radius of the face.</summary>
    public float radius;
    public float height;

    protected override void OnAfterDeserialize()
    {
        base.OnAfterDeserialize();
        float inner = radius - inset;
        size = new(2 * radius + 2, height);
        border = new Vector4(radius, 1, radius, height - 2);
        drawing = FormattableString.Invariant(
            $"""
            <path fill='white' fill-opacity='{strength}' d='M{inset} {inset
                + height * share}V{radius}a{inner} {inner} 0 0 1 {inner} -{inner}h2a{inner} {inner} 0 0 1 {inner} {inner}V{inset
                + height * share}z'/>
            """
        );
    }
}

/// <summary>The highlight on the fill of a progress bar.</summary>
public sealed class BarHighlight : Sprite
{
    /// <summary>The height of the fill.</summary>
    public float height;

    protected override void OnAfterDeserialize()
    {
        base.OnAfterDeserialize();
        float radius = height / 2,
            line = height * 0.22f;
        size = new(height + 2, height);
        border = new Vector4(radius, 0, radius, 0);
        drawing = FormattableString.Invariant(
            $"<rect x='{height * 0.35f}' y='{height * 0.16f}' width='{height * 0.3f + 2}' height='{line}' rx='{line / 2}' fill='white' fill-opacity='0.35'/>"
        );
    }
}

/// <summary>A coloured ground with rays behind a picture, as on the cards of tanks. It may have a darker foot for words.</summary>
public sealed class RaysGround : Sprite
{
    private const int rays = 12;
    private const float strength = 0.09f;

    public Color face = Color.white;
    public float radius = 14;

    /// <summary>Where the rays begin, from the upper left corner.</summary>
    public Vector2 center;

    /// <summary>The height of the foot; 0 for none.</summary>
    public float foot;

    /// <summary>The width of the edge; 0 for none.</summary>
    public float edge;
    public Color edgeColor = Color.white;

    protected override void OnAfterDeserialize()
    {
        base.OnAfterDeserialize();
        drawing = FormattableString.Invariant(
            $"""
            <clipPath id='ground'><rect width='{size.X}' height='{size.Y}' rx='{radius}'/></clipPath>
            <g clip-path='url(#ground)'>
            <rect width='{size.X}' height='{size.Y}' fill='{(Color32)face}'/>
            <path fill='white' fill-opacity='{strength}' d='{GetRays()}'/>
            <rect y='{size.Y - foot}' width='{size.X}' height='{foot}' fill='#14172f' fill-opacity='0.42'/>
            <rect width='{size.X}' height='{size.Y}' rx='{radius}' fill='none' stroke='{(Color32)edgeColor}' stroke-width='{2 * edge}'/>
            </g>
            """
        );
    }

    private string GetRays()
    {
        float length = size.X + size.Y;
        var path = new System.Text.StringBuilder();
        for (int i = 0; i < rays; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / rays);
            var (nextSin, nextCos) = MathF.SinCos((i + 0.5f) * MathF.Tau / rays);
            path.Append(
                FormattableString.Invariant(
                    $"M{center.X} {center.Y}l{length * cos:0.#} {length * sin:0.#}L{center.X + length * nextCos:0.#} {center.Y + length * nextSin:0.#}z"
                )
            );
        }
        return path.ToString();
    }
}
