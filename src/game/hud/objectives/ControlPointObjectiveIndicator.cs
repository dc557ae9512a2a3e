using System.Numerics;
using UIDesigner;

namespace Game.UI;

/// <summary>The marker of a control point, with its distance.</summary>
public sealed class ControlPointObjectiveIndicator : ObjectiveIndicator<ControlPointObjectiveIndicator, Game.ControlPointObjectiveIndicator>
{
    public Text distance = null!;

    /// <summary>Texts by distance in tenths, made once each: the distance changes in every frame of a drive.</summary>
    private static readonly string?[] _distances = new string?[2500];

    private int _previousDistance; // in tenths of a unit

    public override void UpdateIndicator(Game.ControlPointObjectiveIndicator indicator, Game.TankPlayer player, Vector2 direction)
    {
        base.UpdateIndicator(indicator, player, direction);
        int tenths = Maths.RoundToInt(indicator.GetDistanceToPlayer(player) * 10);
        if (tenths == _previousDistance)
            return;
        _previousDistance = tenths;
        distance.text = tenths < _distances.Length ? _distances[tenths] ??= GetText(tenths) : GetText(tenths);
    }

    private static string GetText(int tenths) => (tenths / 10m).ToString("0.0", TextFormat.culture);
}
