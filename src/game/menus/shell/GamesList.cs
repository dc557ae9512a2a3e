/*
 * Keeps the menu's region and game variables in step with Matchmaker, and passes a picked row on
 * to MenuVariableUpdater. A refresh of Matchmaker, a change of the region index and the opening of
 * the games view each lead to a handler here. The first two end in SetRegion, which copies the
 * games of the region into _shownGames and writes one record for each. Joining reads the same
 * copy, so an index means the row that the player saw.
 */
using Game.Matchmaking;
using UIDesigner;

namespace Game;

/// <summary>An entry of <see cref="MenuVariables.games"/>.</summary>
public static class GameRecord
{
    public static readonly VariableName<StringVariable> name = new("name");
    public static readonly VariableName<IntVariable> players = new("players");
    public static readonly VariableName<IntVariable> maxPlayers = new("maxPlayers");
    public static readonly VariableName<IntVariable> ping = new("ping");
    public static readonly VariableName<IntVariable> bars = new("bars");
    public static readonly VariableName<StringListVariable> friendNames = new("friendNames");
}

/// <summary>Shows regions and their running games in MenuVariables, and joins the game that a player picks.</summary>
internal static class GamesList
{
    /// <summary>
    /// Each limit is the first ping that no longer earns its bars: 59 gives three bars, 60 and 119
    /// two, 120 and 179 one, 180 none.
    /// </summary>
    private const int pingOfOneBar = 180;
    private const int pingOfTwoBars = 120;
    private const int pingOfThreeBars = 60;

    /// <summary>The region to play in; null for the nearest one.</summary>
    public static string? selectedRegion { get; private set; }

    /// <summary>The rows that screens show. The region's own list is sorted anew behind them.</summary>
    private static readonly List<Matchmaker.Game> _shownGames = [];
    /// <summary>
    /// Reused for every game, so its names are valid only while one record is being written.
    /// </summary>
    private static readonly List<string> _friendNames = [];
    private static VariableCollection _variables = null!;

    /// <summary>
    /// Null when the selected region is not listed. The fallback is needed because a dictionary
    /// lookup with a null key throws.
    /// </summary>
    private static Matchmaker.Region? region => Matchmaker.regions.GetValueOrDefault(selectedRegion ?? "");
    private static bool viewing => _variables.boolVariables[MenuVariables.viewingAvailableGames] is { value: true };

    /// <summary>
    /// The collection has to be stored before the listeners are added: they run at once and read
    /// it.
    /// </summary>
    public static void Initialize(VariableCollection variables)
    {
        _variables = variables;
        Matchmaker.onRefreshed += OnMatchmakerRefreshed;
        variables.Handle(MenuVariables.joiningGame, OnJoiningGameChanged);
        variables.boolVariables[MenuVariables.viewingAvailableGames]?.AddValueChangeListener(OnViewingAvailableGamesChanged, execute: true);
        variables.intVariables[MenuVariables.selectedRegion]?.AddValueChangeListener(OnSelectedRegionIndexChanged, execute: true);
    }

    private static void OnMatchmakerRefreshed()
    {
        var names = Matchmaker.regionNames;
        _variables.UpdateList(MenuVariables.regionNames, names);
        _variables.Set(MenuVariables.customMatchmakingEnabled, Matchmaker.customMatchmakingEnabled);
        // A player's choice survives a refresh as long as the region is still listed.
        if (selectedRegion == null || !names.Contains(selectedRegion))
            selectedRegion = Matchmaker.defaultRegionName;
        _variables.Set(MenuVariables.selectedRegion, selectedRegion == null ? -1 : names.IndexOf(selectedRegion));
        // This already answers a refresh, so the games are shown without asking for them again.
        SetRegion(refresh: false);
    }

    private static void OnSelectedRegionIndexChanged()
    {
        int index = _variables.intVariables[MenuVariables.selectedRegion]!.value;
        // Ignores -1, which stands for no region, and an index beyond the current list. The
        // selection then stays as it was.
        if (index < 0 || index >= Matchmaker.regionNames.Count)
            return;
        selectedRegion = Matchmaker.regionNames[index];
        // Games are requested only while they are on view; opening the view requests them
        // otherwise.
        SetRegion(refresh: viewing);
    }

    private static void OnViewingAvailableGamesChanged()
    {
        if (!viewing)
            return;
        var shown = region ?? Matchmaker.regions.GetValueOrDefault(Matchmaker.defaultRegionName ?? "");
        if (shown == null)
            Matchmaker.RefreshAllRegions(); // no server ran when the regions were listed
        else
            shown.Refresh();
        // Comes after the request, so that the variable reflects a refresh that has just begun.
        ShowRefreshing(shown);
    }

    private static void ShowRefreshing(Matchmaker.Region? shown) =>
        _variables.Set(MenuVariables.gamesRefreshing, Matchmaker.refreshing || shown is { refreshing: true });

    /// <summary>Shows the games of the selected region.</summary>
    private static void SetRegion(bool refresh)
    {
        if (refresh)
            region?.Refresh();
        ShowRefreshing(region);
        _variables.Set(MenuVariables.gamesUnknown, Matchmaker.listingFailed);
        // Copy and records are renewed together, because joiningGame is an index into this copy.
        _shownGames.Clear();
        _shownGames.AddRange(region?.games ?? []);
        _variables.UpdateList(MenuVariables.games, _shownGames, InitializeGame);
    }

    private static void InitializeGame(Matchmaker.Game game, CustomObject record)
    {
        record.Set(GameRecord.name, game.name);
        record.Set(GameRecord.players, game.playerIds.Count);
        record.Set(GameRecord.maxPlayers, game.maxPlayers);
        record.Set(GameRecord.ping, game.ping);
        record.Set(GameRecord.bars, GetBars(game.ping));
        _friendNames.Clear();
        foreach (var friend in game.friends)
            _friendNames.Add(friend.name ?? "");
        record.UpdateList(GameRecord.friendNames, _friendNames);
    }

    /// <summary>Of the signal, from 0 to 3. Without an answer there is none.</summary>
    internal static int GetBars(int ping) =>
        ping switch
        {
            < 0 or >= pingOfOneBar => 0,
            >= pingOfTwoBars => 1,
            >= pingOfThreeBars => 2,
            _ => 3,
        };

    private static void OnJoiningGameChanged(int index)
    {
        // Handle has already dropped negative indices. One past the end is ignored too: with 4
        // rows, index 4 joins nothing.
        if (index < _shownGames.Count)
            MenuVariableUpdater.JoinGame(_shownGames[index]);
    }
}
