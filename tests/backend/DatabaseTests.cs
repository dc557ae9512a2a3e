/*
 * Checks how the player database survives reopening and how a file that cannot be used is
 * reported. SetUp gives each test a fresh temporary folder, from which the database path is
 * derived, and TearDown deletes it with its contents. The tests of failure go through TryOpen,
 * which insists that no service comes back and returns the problem text for them to inspect.
 */
using BackendPlatform.Service;
using Microsoft.Data.Sqlite;

namespace Tests.BackendTests;

public sealed class DatabaseTests
{
    private string _folder = "";
    private string file => Path.Combine(_folder, "players.db");

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("backend").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void AccountsAndTicketsOutliveARestart()
    {
        string ticket;
        using (var backend = new LocalBackend(file: file))
            ticket = LogIn(backend).sessionTicket;
        using var restarted = new LocalBackend(file: file);
        Assert.That(restarted.Ask<InventoryAnswer>("client/GetUserInventory", ticket, new Nothing()).answer, Is.Not.Null);
    }

    [TestCase("random", "cannot be used")]
    [TestCase("truncated", "cannot be used")]
    [TestCase("newer", "newer version")]
    public void AFileThatCannotBeUsedKeepsItsBytes(string fault, string expected)
    {
        // The block disposes this backend before the file is damaged, so the fault meets a filled
        // database that nobody is using.
        using (var backend = new LocalBackend(file: file))
            for (int i = 0; i < 20; i++)
                LogIn(backend, "device number " + i);
        switch (fault)
        {
            case "random":
                // The cast keeps the low eight bits: number 9 gives 279, stored as 23. The content
                // is the same in each run.
                File.WriteAllBytes(file, [.. Enumerable.Range(0, 9000).Select(static number => (byte)(number * 31))]);
                break;
            case "truncated":
                using (var stream = File.OpenWrite(file))
                    stream.SetLength(stream.Length / 2);
                break;
            case "newer":
                // Without pooling, disposing the connection closes the file too, so no handle is
                // left when the bytes are read below.
                using (var connection = new SqliteConnection($"Data Source={file};Pooling=False"))
                {
                    connection.Open();
                    new SqliteCommand("PRAGMA user_version = 99", connection).ExecuteNonQuery();
                }
                break;
        }
        // Taken after the damage: the file must stay as the fault left it.
        var bytes = File.ReadAllBytes(file);
        Assert.That(TryOpen(), Does.Contain(file).And.Contain(expected));
        Assert.That(File.ReadAllBytes(file), Is.EqualTo(bytes));
    }

    [Test]
    public void AFileThatCannotBeWrittenIsTold()
    {
        // A folder in the place of the database cannot be opened as a file.
        Directory.CreateDirectory(file);
        Assert.That(TryOpen(), Does.Contain(file));
    }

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

    /// <summary>
    /// PadRight only lengthens short ids: "device number 1" has 15 characters and gets one space,
    /// while the default id stays as it is.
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
