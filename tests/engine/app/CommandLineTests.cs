/*
 * Calls Program.Run with a command line inside the test's own process and checks the exit code and
 * both output streams. Run swaps the console's writers for the length of one call and returns what
 * was written to them. One test passes wrong arguments, the other asks each subcommand for its
 * help.
 */
using System.CommandLine;
using App;

namespace Tests;

public class CommandLineTests
{
    // None of these opens a window or touches a profile.
    [TestCase("nonsense", "'nonsense'")]
    [TestCase("--hots", "'--hots'")]
    [TestCase("play --hots", "'--hots'")]
    [TestCase("--join", "'--join'")]
    [TestCase("play --host --join 127.0.0.1", "exclude each other")]
    [TestCase("play --script missing.txt", "'missing.txt'")]
    [TestCase("--profile ../other", "'../other'")]
    [TestCase("bake --host", "'--host'")]
    [TestCase("picture Pip", "picture")]
    [TestCase("picture Pip pip.jpg", "'pip.jpg'")]
    [TestCase("picture Pip pip.png --width abc", "'abc'")]
    [TestCase("picture Pip pip.png --width 0", "'0'")]
    [TestCase("picture Pip pip.png --turn NaN", "'NaN'")]
    public void WrongArgumentsGiveOneLineAndAnExitCode(string arguments, string named)
    {
        var (exitCode, output, error) = Run(arguments);
        Assert.That(exitCode, Is.EqualTo(Program.badArguments));
        Assert.That(output, Is.Empty);
        // Splitting must give back the whole text as a single element, so the error is exactly one
        // line, and that line must name what was wrong.
        Assert.That(error.TrimEnd().Split('\n'), Is.EqualTo(new[] { error.TrimEnd() }).And.One.Contains(named));
    }

    [Test]
    public void EveryCommandHasHelp()
    {
        foreach (var command in Program.CreateRootCommand().Subcommands)
        {
            var (exitCode, output, error) = Run(command.Name + " --help");
            // Compared as a pair, so that a failure shows the error text along with the code.
            Assert.That((exitCode, error), Is.EqualTo((0, "")), command.Name);
            Assert.That(output, Does.Contain(command.Description));
            foreach (var symbol in command.Options.Concat<Symbol>(command.Arguments))
                Assert.That(symbol.Description, Is.Not.Null.And.Not.Empty, $"{command.Name} {symbol.Name}");
        }
    }

    /// <summary>
    /// Splits at single spaces, so an argument cannot itself contain one.
    /// </summary>
    private static (int exitCode, string output, string error) Run(string arguments)
    {
        var standardOutput = Console.Out;
        var standardError = Console.Error;
        using var output = new StringWriter();
        using var error = new StringWriter();
        Console.SetOut(output);
        Console.SetError(error);
        try
        {
            // The parts are evaluated from left to right, so the writers are read only after the
            // program has filled them.
            return (Program.Run(arguments.Split(' ')), output.ToString(), error.ToString());
        }
        finally
        {
            // The console belongs to the whole process, so it gets its writers back even if the
            // program throws.
            Console.SetOut(standardOutput);
            Console.SetError(standardError);
        }
    }
}
