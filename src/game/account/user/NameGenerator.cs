using System.Globalization;

namespace Game;

/// <summary>Makes names that new players are offered, such as DizzyTeacup402.</summary>
[SingletonAssetPath("NameGenerator", resourcesPath = "Assets/Objects/NameGenerator/Resources/")]
public sealed class NameGenerator : SingletonAsset<NameGenerator>
{
    private const int numbers = 99999;

    public string[] firstNames = [];
    public string[] lastNames = [];

    public static string GenerateName() => instance is { } generator ? generator.Generate() : "";

    /// <summary>The names are content, so no spreadsheet brings them.</summary>
    public static void UpdateNames(Spreadsheet[] sheets) { }

    protected override void OnLoaded() { }

    private string Generate()
    {
        var firstName = firstNames[Random.Range(0, firstNames.Length)];
        var lastName = lastNames[Random.Range(0, lastNames.Length)];
        return firstName + lastName + Random.Range(0, numbers).ToString(CultureInfo.InvariantCulture);
    }
}
