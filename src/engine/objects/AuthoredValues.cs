using System.Collections;

namespace Engine;

/// <summary>Finds the values in a type's authored fields that listen to something, and releases them with their owner.</summary>
internal sealed class AuthoredValues
{
    private static readonly Dictionary<Type, AuthoredValues> _types = [];

    private readonly List<AuthoredField> _fields = [];
    private bool _complete;

    public static AuthoredValues Of(Type type)
    {
        if (_types.TryGetValue(type, out var known)) return known;
        _types[type] = known = new AuthoredValues();
        foreach (var field in FieldPlan.Of(type).fields)
            if (MayHold(field.info!.FieldType)) known._fields.Add(field);
        known._complete = true;
        return known;
    }

    public void Release(object owner)
    {
        foreach (var field in _fields) ReleaseValue(field.Get(owner));
    }

    private static void ReleaseValue(object? value)
    {
        switch (value)
        {
            case null or string or EngineObject: break;
            case IAuthoredValue authored: authored.Release(); break;
            case IDictionary map: ReleaseValue(map.Values); break;
            case IEnumerable items: foreach (var item in items) ReleaseValue(item); break;
            default: Of(value.GetType()).Release(value); break;
        }
    }

    private static bool MayHold(Type type)
    {
        if (typeof(IAuthoredValue).IsAssignableFrom(type)) return true;
        if (type.IsPrimitive || type.IsEnum || type == typeof(string) || typeof(EngineObject).IsAssignableFrom(type)) return false;
        if (type.IsArray) return MayHold(type.GetElementType()!);
        if (type.IsGenericType && typeof(IEnumerable).IsAssignableFrom(type)) return type.GetGenericArguments().Any(MayHold);
        if (type.IsInterface || type.IsAbstract) return true;
        // A record that is still being looked at holds its own kind.
        return type.Namespace?.StartsWith("System", StringComparison.Ordinal) != true && Of(type) is var record && (!record._complete || record._fields.Count > 0);
    }
}
