namespace Engine;

/// <summary>A reference to a component, object, template or asset by name, Muzzle, or by part of its path, Turret/Muzzle.</summary>
internal sealed class LinkType(Type type) : FieldType
{
    public override string wanted => $"the name of a {type.Name}";
    public override bool takesNone => true;
    public override bool isShared => typeof(Asset).IsAssignableFrom(type);

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind is not (ValueKind.Word or ValueKind.Text))
            return scope.Refuse(value, wanted);
        if (scope.Find(value, value.text, type) is not { } found)
            return false;
        result = found;
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer) => writer.AppendLink((EngineObject)value, type);

    public override bool AreEqual(object? left, object? right, CopyContext context) => ReferenceEquals(context.Map(left), right);

    public override object? Copy(object? value, object? present, CopyContext context) => context.Map(value);
}
