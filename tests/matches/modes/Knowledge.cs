/*
 * Writes the state of a match into a dictionary of texts by name, so that two peers can be
 * compared without knowing each type of object. DescribeSentTo runs on the server and takes only
 * the objects visible to one player's connection, while DescribeAll runs on that player's client
 * and takes every active one. Both lead to the same Describe, which adds the shared standings and
 * clocks and then reads the fields of each network object by reflection. FindDifferences finally
 * names the entries that do not match, including those that only one side has.
 */
using System.Globalization;
using System.Reflection;
using Game;
using Game.LeaderboardComponents;
using static Tests.OfPlayers.PlayerMatch;
using Tournament = Game.TournamentComponents.Tournament;

namespace Tests.OfModes;

/// <summary>All that a peer knows of a match, as texts by name, to compare a client with the server.</summary>
internal static class Knowledge
{
    /// <summary>
    /// GetFields on a derived type does not return the private fields of its base types. Hence each
    /// type is asked only for what it declares itself, and the caller climbs through the base
    /// types.
    /// </summary>
    private const BindingFlags declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private const char measured = '~'; // before numbers that may differ by less than 1

    /// <summary>Fields that only the server needs, that are sent only when they change, or that follow from the tanks in sight.</summary>
    private static readonly string[] _unsent =
    [
        "_activated",
        "_activationCount",
        "_collectedItems",
        "_waitingOnReset",
        "_lastTankHealth",
        "_spottedEnemy",
        "_triggeredPlayer",
        "_players",
        "<on>k__BackingField",
    ];

    /// <summary>The names under which the two differ.</summary>
    public static HashSet<string> FindDifferences(Dictionary<string, string> expected, Dictionary<string, string> shown) =>
        [
            .. expected
                .Keys.Union(shown.Keys)
                .Where(name => !IsSame(expected.GetValueOrDefault(name, "nothing"), shown.GetValueOrDefault(name, "nothing"))),
        ];

    /// <summary>
    /// Texts must be equal, except for measured ones, whose numbers are compared in pairs. For
    /// example, "~3.2 7" matches "~3.9 7.5", as the gaps are 0.7 and 0.5, but "~3 7" does not match
    /// "~4 7", as a gap of 1 is too large. Zip ignores surplus numbers, so both sides must measure
    /// the same quantities under a name.
    /// </summary>
    private static bool IsSame(string one, string other) =>
        one == other
        || (
            one.StartsWith(measured)
            && other.StartsWith(measured)
            && one[1..].Split(' ').Zip(other[1..].Split(' ')).All(static pair => Math.Abs(Parse(pair.First) - Parse(pair.Second)) < 1)
        );

    private static float Parse(string number) => float.Parse(number, CultureInfo.InvariantCulture);

    /// <summary>
    /// Uses the invariant culture like Parse, so that a decimal comma of the system cannot spoil
    /// the comparison.
    /// </summary>
    private static string Measure(params float[] numbers) =>
        measured + string.Join(' ', numbers.Select(static number => number.ToString(CultureInfo.InvariantCulture)));

    /// <summary>On the server.</summary>
    public static Dictionary<string, string> DescribeSentTo(int player)
    {
        var viewer = TankPlayer.GetTankPlayerForReference(player)!;
        // The manager and its connections are private and found by name, so renaming either field
        // compiles but fails here when the tests run.
        object manager = typeof(NetworkWorldId).GetField("_manager", BindingFlags.Static | BindingFlags.NonPublic)!.GetValue(null)!;
        var connections =
            (Dictionary<int, NetworkWorldConnectionInfo>)manager.GetType().GetField("_sortedConnectionInfo", declared)!.GetValue(manager)!;
        return Describe(viewer, connections[viewer.id.owner!.id].visibility.Contains);
    }

    /// <summary>On a client.</summary>
    public static Dictionary<string, string> DescribeAll() => Describe(localPlayer, static id => id.isActive);

    private static Dictionary<string, string> Describe(TankPlayer viewer, Func<NetworkWorldId, bool> isKnown)
    {
        var zones = new List<Redzone>();
        Scenes.FindAll(zones);
        // Measured numbers may differ by less than 1, so times are multiplied by 5 to narrow their
        // tolerance to 0.2 seconds. Places keep a tolerance of one unit on each axis. The first
        // zone is taken, so the scene must have one.
        var all = new Dictionary<string, string>
        {
            ["zone"] = string.Concat(zones[0].sectors.Select(static sector => (int)sector.state)),
            ["leaderboard"] = Describe(Leaderboard.GetLeaderboard(0)!.topParticipants),
            ["tournament"] = Describe(Tournament.activeTournament?.topParticipants ?? []),
            ["place"] = Measure(viewer.position.X, viewer.position.Y),
            ["fifths of a second"] = Measure(
                5 * viewer.timeUntilNextRespawn,
                5 * Tournament.timeUntilTournamentStarts,
                5 * Tournament.timeUntilTournamentEnds,
                5 * Tournament.timeUntilTournamentResultsFinished
            ),
        };
        // The index is part of each name, which pairs an object on the server with the one in the
        // same slot on the client. With another type in that slot, the names differ and both show
        // up as differences.
        for (int index = 0; index < NetworkWorld.maxDynamicObjects; index++)
            if (NetworkWorldId.GetIdWithIndex(index) is { } id && isKnown(id))
                Describe(id.networkObject, $"{index} {id.networkObject.GetType().Name}", all);
        return all;
    }

    private static string Describe(IEnumerable<IRankedParticipant?> participants) =>
        string.Join(' ', participants.Where(static one => one != null).Select(static one => $"{one!.rank} {one.name} {one.score}"));

    private static void Describe(object described, string name, Dictionary<string, string> all)
    {
        // Makes an object that only one peer has show up even if none of its fields can be
        // described.
        all[name] = "here";
        // For a hidden control point, only its presence is compared.
        if (described is ControlPoint { sceneObject.activeSelf: false })
            return;
        // Stops at Component, whose own fields are not part of the match, or at object for things
        // that are no components.
        for (var type = described.GetType(); type != null && type != typeof(Component) && type != typeof(object); type = type.BaseType)
            foreach (var field in type.GetFields(declared))
                if (!_unsent.Contains(field.Name) && Describe(field.GetValue(described)) is { } text)
                    all[$"{name}.{field.Name}"] = text;
        if (described is PlayerTank tank)
            all[name + ".state"] = $"{tank.health} {tank.shield} {tank.overshield} {tank.resources} {tank.activeBuffs}";
        if (described is not Component component)
            return;
        all[name + ".place"] = Measure(component.transform.position.X, component.transform.position.Y);
        // Static objects stay in the scene when used up, so whether they are active and can be
        // touched is compared too.
        if (component is NetworkWorldStaticBehaviour && component.GetComponent<Collider>() is { } collider)
            all[name + ".solid"] = $"{component.sceneObject.activeSelf} {collider.enabled}";
    }

    /// <summary>Null for values that peers do not share.</summary>
    private static string? Describe(object? value) =>
        value switch
        {
            bool or int or byte or string or Enum => value.ToString(),
            TankPlayer.TankPlayerReference player => $"player {player.playerId}",
            TankPlayerTeam.TankPlayerTeamReference team => $"team {team.teamId}",
            PlayerTank.PlayerTankReference tank => $"tank {tank.tankId}",
            FiniteList<ResourceDropItem?> cogs => string.Concat(cogs.AsSpan().ToArray().Select(static cog => cog == null ? '-' : 'x')),
            _ => null,
        };
}
