using System.Security.Cryptography;
using Social;

namespace Game;

/// <summary>
/// Stands in for a sign-in service: a file in the profile holds a random key, which proves who the player is. A copy of the file
/// takes the account to another computer.
/// </summary>
public sealed class KeyFileSignIn(AskPlayer ask) : ISignInService
{
    private const string fileName = "sign-in.key";
    private const int keyDigits = 64;

    /// <summary>Of keys that older versions made.</summary>
    private const int formerKeyDigits = 32;

    public bool authenticated { get; private set; }
    public string userName { get; private set; } = "";
    public string serverAuthCode { get; private set; } = "";

    /// <summary>Null for a profile that stores nothing: the key lasts until the end then.</summary>
    private static string? path => StoredSettings.folder is { } folder ? Path.Combine(folder, fileName) : null;

    public void Activate(SignInOptions options) { }

    /// <summary>Asks for a name, but only the first time.</summary>
    public void Authenticate(Action<bool> onAuthenticated)
    {
        if (serverAuthCode == "" && path != null && File.Exists(path) && !TryReadKey(path))
            MainThread.Post(() => onAuthenticated(false));
        else if (serverAuthCode != "")
            MainThread.Post(() => Finish(onAuthenticated));
        else
            ask(
                MakeQuestion(),
                name =>
                {
                    if (name != null && TryMakeKey(name))
                        Finish(onAuthenticated);
                    else
                        onAuthenticated(false);
                }
            );
    }

    public void GetAnotherServerAuthCode(bool reauthenticate, Action<string>? onCode) =>
        MainThread.Post(() => onCode?.Invoke(serverAuthCode));

    /// <summary>The key stays: without a file, it is the only way back to the account.</summary>
    public void SignOut() => authenticated = false;

    private void Finish(Action<bool> onAuthenticated)
    {
        authenticated = true;
        onAuthenticated(true);
    }

    /// <summary>False for a file that cannot be read. It is kept, because it may be the only way to the account.</summary>
    private bool TryReadKey(string file)
    {
        try
        {
            var lines = File.ReadAllLines(file);
            if (lines is [var name, { Length: keyDigits or formerKeyDigits } key, ..] && key.All(char.IsAsciiHexDigit))
            {
                userName = name;
                serverAuthCode = key;
                return true;
            }
            Log.Warning("Sign-In File Holds No Key: " + file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Sign-In File Cannot Be Read: " + exception.Message);
        }
        return false;
    }

    /// <summary>The first line is the name, the second the key.</summary>
    private bool TryMakeKey(string name)
    {
        if (path != null && File.Exists(path)) // another game of this profile has made one while this one asked
            return TryReadKey(path);
        var key = RandomNumberGenerator.GetHexString(keyDigits, lowercase: true);
        try
        {
            if (path != null)
                OwnerFile.Write(path, $"{name}\n{key}\n");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Sign-In File Cannot Be Written: " + exception.Message);
            return false;
        }
        userName = name;
        serverAuthCode = key;
        return true;
    }

    private static ServiceQuestion MakeQuestion() =>
        new()
        {
            title = ServiceQuestion.GetText("sign_in"),
            text = ServiceQuestion.GetText("sign_in_text"),
            accept = "sign_in",
            refuse = "cancel",
            asksText = true,
        };
}
