namespace Engine;

/// <summary>A type that implements <see cref="IAuthoredValue"/>, as in MenuVariables.coins.</summary>
internal sealed class AuthoredValueType(Type type) : FieldType
{
    public override string wanted => $"a {type.Name}";
    public override bool isShared => false;
    public override bool holdsRecords => true;

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        var made = (IAuthoredValue)FieldPlan.Of(type).Make();
        if (!value.isNone && !made.Read(value, scope))
            return false;
        result = made;
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer) => ((IAuthoredValue)value).Write(writer);

    public override bool AreEqual(object? left, object? right, CopyContext context) =>
        left is null || right is null ? left == right : FieldPlan.Of(type).AreEqual(left, right, context);

    public override object? Copy(object? value, object? present, CopyContext context)
    {
        if (value is null)
            return null;
        var copy = context.fillsInPlace && present is not null ? present : FieldPlan.Of(type).Make();
        FieldPlan.Of(type).Copy(value, copy, context);
        if (copy != value)
            (copy as IAuthoredRecord)?.OnAfterDeserialize();
        return copy;
    }

    public override void VisitRecords(object value, Action<object> visit)
    {
        FieldPlan.Of(type).VisitRecords(value, visit);
        visit(value);
    }
}
