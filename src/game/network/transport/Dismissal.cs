namespace Utilities.Networking;

/// <summary>Why a server ends a connection, as far as it tells the player. It is sent as a number.</summary>
internal enum Dismissal : byte
{
    None,
    JoinedAgain,
    NoPlaceLeft,
    TicketRefused,
    Idle,
}
