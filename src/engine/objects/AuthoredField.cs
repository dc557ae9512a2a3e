using System.Reflection;

namespace Engine;

/// <summary>A field, or a property, that sheets may set.</summary>
internal sealed class AuthoredField
{
    public readonly string name;
    public readonly FieldType type;

    /// <summary>Null for a property.</summary>
    public readonly FieldInfo? info;

    /// <summary>Whether sheets may write none: the game knows that the value can be null.</summary>
    public bool takesNone => type.takesNone && (_isNullable ??= GetNullability().WriteState != NullabilityState.NotNull);

    private readonly PropertyInfo? _property;
    private bool? _isNullable;

    public AuthoredField(FieldInfo info)
    {
        this.info = info;
        name = GetWrittenName(info.Name);
        type = info.IsDefined(typeof(ContentFileAttribute)) ? new FileType() : FieldType.Of(info.FieldType);
    }

    public AuthoredField(PropertyInfo property, string? name = null)
    {
        _property = property;
        this.name = name ?? property.Name;
        type = FieldType.Of(property.PropertyType);
    }

    public object? Get(object owner) => info is not null ? info.GetValue(owner) : _property!.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (info is not null)
            info.SetValue(owner, value);
        else
            _property!.SetValue(owner, value);
    }

    private NullabilityInfo GetNullability() =>
        info is not null ? new NullabilityInfoContext().Create(info) : new NullabilityInfoContext().Create(_property!);

    /// <summary>The name in sheets: without the underscore, or the property's name for the backing field of a property.</summary>
    private static string GetWrittenName(string name) => name[0] == '<' ? name[1..name.IndexOf('>')] : name.TrimStart('_');
}
