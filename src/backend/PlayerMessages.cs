namespace Backend;

/// <summary>
/// Why the backend refuses something, for players to read. The game finds the translations in content/terms.csv by these sentences, with
/// underscores for blanks, so change the key there, too.
/// </summary>
internal static class PlayerMessages
{
    public const string loginExpired = "Your login has expired.";
    public const string otherGame = "This backend belongs to another game.";
    public const string tooManyAccounts = "Too many accounts were made from here. Try again in an hour.";
    public const string notUnderstood = "The backend does not understand this request.";
    public const string unknownRequest = "The backend does not know this request.";
    public const string failed = "The backend could not do this. Try again later.";
    public const string nameLength = "A name has {0} to {1} characters.";
    public const string nameWithBlankAtItsEnd = "A name neither begins nor ends with a blank.";
    public const string nameWithBadCharacter = "The name has a character that names cannot have.";
    public const string nameTaken = "Somebody else has this name.";
    public const string inviteExpired = "The invite has expired.";
    public const string ownInvite = "This is your own invite. Send it to a friend.";
    public const string unknownPack = "The store has no such pack.";
    public const string packOwned = "You have this pack already.";
    public const string packOfAnotherTier = "This pack belongs to another tier.";
    public const string subscribed = "You are subscribed already.";
}
