/*
 * Checks what the database file and the data folder keep when a backend closes and another one
 * opens them. Each test gets its own temporary folder. The usual path is to fill the file through
 * a LocalBackend, dispose it, perhaps alter the file through a separate SQLite connection, and
 * open the same path again. TryOpen and TryOpenFolder serve the cases where opening must be
 * refused, and return the message that explains why.
 */
using BackendPlatform.Service;
using Microsoft.Data.Sqlite;

namespace Tests.BackendTests;

public sealed class DatabaseTests
{
    private string _folder = "";
    /// <summary>
    /// Worked out on each use, because MakeFolder sets a new folder before every test.
    /// </summary>
    private string file => Path.Combine(_folder, "players.db");

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("backend").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void AccountsAndTicketsOutliveARestart()
    {
        string ticket;
        // The block disposes the first backend before the second one opens the same file.
        using (var backend = new LocalBackend(file: file))
            ticket = LogIn(backend).sessionTicket;
        using var restarted = new LocalBackend(file: file);
        // No login happens after the restart, so both the account and the ticket must have come
        // out of the file.
        Assert.That(restarted.Ask<InventoryAnswer>("client/GetUserInventory", ticket, new Nothing()).answer, Is.Not.Null);
    }

    /// <summary>
    /// The stranger is listed by the server itself in KeepAlive but was never admitted, and is
    /// refused before and after the restart. The player was admitted and is accepted both times,
    /// the second time even before the server has reported itself again.
    /// </summary>
    [Test]
    public void AServerRewardsOnlyWhomItHasAdmittedAlsoAfterARestart()
    {
        var lobby = new string('a', 32);
        LoginAnswer player,
            stranger;
        using (var backend = new LocalBackend(file: file))
        {
            player = LogIn(backend);
            stranger = LogIn(backend, "device of a stranger");
            KeepAlive(backend);
            backend.Admit(lobby, player.playerId);
            Assert.That(GiveStars(backend, player), Is.Null);
            Assert.That(GiveStars(backend, stranger), Is.Not.Null);
        }
        using var restarted = new LocalBackend(file: file);
        Assert.That(GiveStars(restarted, player), Is.Null, "before the server has reported itself");
        KeepAlive(restarted);
        Assert.That(GiveStars(restarted, stranger), Is.Not.Null);

        // Reads the stranger's id when it is called, so both logins must come first.
        void KeepAlive(LocalBackend backend) =>
            backend.Ask<Nothing>(
                "server/KeepAlive",
                LocalBackend.serverKey,
                new KeepAliveRequest
                {
                    lobbyId = lobby,
                    port = 7778,
                    playerIds = [stranger.playerId],
                }
            );

        // Null means that the stars were given.
        ServiceError? GiveStars(LocalBackend backend, LoginAnswer to)
        {
            var request = new PlayerRequest
            {
                lobbyId = lobby,
                playerId = to.playerId,
                password = new Backend.ServerKeys(LocalBackend.serverKey).scriptPassword,
                stars = 1,
            };
            return backend.Ask<GiveStarsAnswer>("server/GivePlayerStars", LocalBackend.serverKey, request).error;
        }
    }

    /// <summary>
    /// Turns the file into one of version 1, whose key still holds the ß. Opening it must build the
    /// keys anew, so that "Straße 7" and "STRASSE 7" count as the same name and the second player
    /// is refused.
    /// </summary>
    [Test]
    public void NamesOfAnOlderFileAreComparedByTheirLook()
    {
        using (var backend = new LocalBackend(file: file))
            Assert.That(Rename(backend, "the first device of two", "Straße 7"), Is.Null);
        // Without pooling, closing the connection lets go of the file before the next backend
        // opens it.
        using (var connection = new SqliteConnection($"Data Source={file};Pooling=False"))
        {
            connection.Open();
            // The update needs no condition, as only one account exists at this point.
            const string older = """
                UPDATE accounts SET name_key = 'STRAßE 7';
                DROP TABLE identity;
                PRAGMA user_version = 1
                """;
            new SqliteCommand(older, connection).ExecuteNonQuery();
        }
        using var upgraded = new LocalBackend(file: file);
        Assert.That(Rename(upgraded, "the second device of two", "STRASSE 7"), Is.Not.Null);

        static ServiceError? Rename(LocalBackend backend, string device, string name) =>
            backend
                .Ask<DisplayNameMessage>(
                    "client/UpdateUserTitleDisplayName",
                    LogIn(backend, device).sessionTicket,
                    new DisplayNameMessage { displayName = name }
                )
                .error;
    }

    /// <summary>
    /// The second value is a word that the message must contain, so damage and a newer version have
    /// to be told apart.
    /// </summary>
    [TestCase("random", "damaged")]
    [TestCase("truncated", "damaged")]
    [TestCase("newer", "newer version")]
    public void AFileThatCannotBeUsedKeepsItsBytes(string fault, string expected)
    {
        using (var backend = new LocalBackend(file: file))
            for (int i = 0; i < 20; i++)
                LogIn(backend, "device number " + i);
        switch (fault)
        {
            case "random":
                // The same bytes on every run: 0, 31, 62 and so on, wrapping at 256, so that
                // number 9 gives 279 and is stored as 23. They do not begin with the header of an
                // SQLite file.
                File.WriteAllBytes(file, [.. Enumerable.Range(0, 9000).Select(static number => (byte)(number * 31))]);
                break;
            case "truncated":
                using (var stream = File.OpenWrite(file))
                    stream.SetLength(stream.Length / 2);
                break;
            case "newer":
                using (var connection = new SqliteConnection($"Data Source={file};Pooling=False"))
                {
                    connection.Open();
                    // Leaves the tables intact and raises only the version number, so the refusal
                    // must come from that number.
                    new SqliteCommand("PRAGMA user_version = 99", connection).ExecuteNonQuery();
                }
                break;
        }
        // Read after the fault was made and compared after the refused opening, so any repair,
        // upgrade or fresh start of the file would show.
        var bytes = File.ReadAllBytes(file);
        Assert.That(TryOpen(), Does.Contain(file).And.Contain(expected));
        Assert.That(File.ReadAllBytes(file), Is.EqualTo(bytes));
    }

    [Test]
    public void AFileThatCannotBeWrittenIsTold()
    {
        // A folder at the path of the file cannot be opened as a database, whatever rights the
        // user has.
        Directory.CreateDirectory(file);
        Assert.That(TryOpen(), Does.Contain(file));
    }

    [Test]
    [Platform(Exclude = "Win", Reason = "Links need rights there")]
    public void ABackendSaysTrulyWhyItCannotUseItsFolder()
    {
        // The first holder stays open while the second one tries.
        using (Backend.DataFolder.Open(_folder, out _))
            Assert.That(TryOpenFolder(), Does.StartWith("Another backend uses the folder"));
        var lockFile = Path.Combine(_folder, "lock");
        // A link cannot be created where a file already exists.
        File.Delete(lockFile);
        File.CreateSymbolicLink(lockFile, Environment.ProcessPath!); // nobody can write to a running program
        // Here the lock cannot be opened for another reason than a second backend, and the message
        // must not blame one.
        Assert.That(TryOpenFolder(), Does.Contain("cannot be used").And.Not.Contain("Another backend"));
    }

    [Test]
    public void ThePortOfABackendThatCrashedIsNotAsked()
    {
        // The port counts only while the folder is held: 7780 is found inside the block, and null
        // after it, although the folder itself still exists.
        using (var folder = Backend.DataFolder.Open(_folder, out _)!)
        {
            folder.ShowPort(7780);
            Assert.That(Backend.DataFolder.FindPort(_folder), Is.EqualTo(7780));
        }
        Assert.That(Backend.DataFolder.FindPort(_folder), Is.Null);
    }

    /// <summary>The change is taken back, and comes through once the file is free.</summary>
    [Test]
    public void AWriteThatFailsChangesNothing()
    {
        using var backend = new LocalBackend(file: file);
        var player = LogIn(backend);
        var request = new DisplayNameMessage { displayName = "Tiny Tuba" };
        using (var other = new SqliteConnection($"Data Source={file};Pooling=False"))
        {
            other.Open();
            // Takes the write lock of the file without changing anything, so the backend can read
            // but not write.
            new SqliteCommand("BEGIN IMMEDIATE", other).ExecuteNonQuery();
            var refused = backend.Ask<DisplayNameMessage>("client/UpdateUserTitleDisplayName", player.sessionTicket, request);
            // The failed write reaches the client as an error code, not as an exception.
            Assert.That(refused.error!.code, Is.EqualTo(ServiceError.failed));
            TestLog.ExpectError("database is locked");
        }
        // The other connection is closed and its transaction is gone, so the same request now gets
        // through.
        Assert.That(
            backend.Ask<DisplayNameMessage>("client/UpdateUserTitleDisplayName", player.sessionTicket, request).answer,
            Is.Not.Null
        );
    }

    [Test]
    public void WhatTheContentNoLongerHasIsKeptButNotShown()
    {
        // Three openings of one file: with the full content, with no tanks and chests, and with
        // the full content again.
        var full = SmallCatalogue.Make();
        var empty = full with
        {
            tanks = new Dictionary<string, Backend.CatalogueTank>(),
            chests = new Dictionary<string, Backend.CatalogueChest>(),
        };
        string belongings;
        using (var backend = new LocalBackend(full, file))
        {
            var player = LogIn(backend);
            foreach (var function in new[] { "GrantTutorialTank", "GrantTutorialChest" })
                backend.Ask<ScriptAnswer>("client/ExecuteCloudScript", player.sessionTicket, new ScriptRequest { functionName = function });
            // Logs in again, because the first answer was given before the tank and the chest were
            // granted.
            belongings = Describe(LogIn(backend));
        }
        using (var backend = new LocalBackend(empty, file))
        {
            var player = LogIn(backend);
            Assert.That(player.inventory, Is.Empty);
            // The slot of the unknown chest looks empty, and all four slots are still there.
            Assert.That(player.userReadOnlyData["ChestSlots"], Is.EqualTo("""{"Slots":[{},{},{},{}]}"""));
        }
        // The same text as at first shows that the login without content deleted nothing. The two
        // names make sure that it is not two empty descriptions that match.
        using (var backend = new LocalBackend(full, file))
            Assert.That(
                Describe(LogIn(backend)),
                Is.EqualTo(belongings).And.Contain("TutorialChest_A").And.Contain(SmallCatalogue.commonTank)
            );
    }

    private static string Describe(LoginAnswer login) => ServiceJson.Write(login.inventory) + login.userReadOnlyData["ChestSlots"];

    /// <summary>
    /// Opens the service where that must fail. A service that does open fails the test.
    /// </summary>
    private string TryOpen()
    {
        using var service = Backend.BackendService.Open(
            SmallCatalogue.Make(),
            new("key"),
            file,
            TimeProvider.System,
            new(seed: 1),
            out var problem
        );
        Assert.That(service, Is.Null);
        return problem;
    }

    private string TryOpenFolder()
    {
        Assert.That(Backend.DataFolder.Open(_folder, out var problem), Is.Null);
        return problem;
    }

    /// <summary>
    /// The same device id leads to the same account, which the first login creates. Short ids are
    /// filled up with spaces to 16 characters: "device number 7" has 15 and gets one.
    /// </summary>
    private static LoginAnswer LogIn(LocalBackend backend, string deviceId = "a device of the tests") =>
        backend
            .Ask<LoginAnswer>(
                "client/LoginWithCustomID",
                null,
                new LoginRequest
                {
                    titleId = LocalBackend.titleId,
                    customId = deviceId.PadRight(16),
                    createAccount = true,
                }
            )
            .answer!;
}
