using System.Reflection;

namespace Tests.OfSheets;

/// <summary>The content as the game ships it.</summary>
public sealed class ContentTests : EngineTest
{
    [Test]
    public void AllContentIsRight()
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        Resources.content.CheckScenes();
        Assert.That(Resources.content.errors.ToList().Select(error => error.ToString()), Is.Empty);
    }
}
