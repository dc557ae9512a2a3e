/*
 * Checks that the content declares a variable for each static VariableName<> field in the Game
 * assembly. The test collects the fields by reflection, and Declares looks for each one's name in
 * the collections called like its declaring class.
 */
using System.Reflection;
using UIDesigner;

namespace Tests.OfUi;

/// <summary>The variables that code uses by name, in the content as the game ships it.</summary>
public sealed class VariableNameTests : EngineTest
{
    [Test]
    public void ContentDeclaresEveryVariableThatCodeUses()
    {
        var game = Assembly.Load("Game");
        Resources.Open(ContentFolder.path, game);
        var collections = Resources.LoadAll<VariableCollection>().ToLookup(static collection => collection.name);
        var fields = game.GetTypes()
            .SelectMany(static type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(static field => IsVariableName(field.FieldType))
            .ToList();
        Assert.That(fields, Is.Not.Empty);
        // The lookup gives an empty group for a class without a collection, so its fields are
        // listed as failures and nothing throws.
        Assert.That(fields.Where(field => !collections[field.DeclaringType!.Name].Any(asset => Declares(asset, field))), Is.Empty);
    }

    private static bool IsVariableName(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(VariableName<>);

    private static bool Declares(VariableCollection asset, FieldInfo field)
    {
        var ofType = typeof(VariableTypeCollection<>).MakeGenericType(field.FieldType.GetGenericArguments());
        // For a VariableName<bool> this is the one public field that holds a
        // VariableTypeCollection<bool>. Single throws on none or two.
        var variables = typeof(VariableCollection).GetFields().Single(candidate => candidate.FieldType.IsAssignableTo(ofType));
        var name = ((dynamic)field.GetValue(null)!).name;
        return ((VariableTypeCollection)variables.GetValue(asset)!).GetVariableNames().Contains((string)name);
    }
}
