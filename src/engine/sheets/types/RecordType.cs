namespace Engine;

/// <summary>
/// {field=value}: a plain object. Where the field accepts several types, the type stands before the brace,
/// Explode{radius=3}; a type without braces has default values.
/// </summary>
internal sealed class RecordType(Type type) : FieldType
{
    public override string wanted => isMade ? $"a {type.Name} in {{ }}" : $"a {type.Name} with its type, as in Type{{field=value}}";
    public override bool takesNone => true;
    public override bool isShared => !isMade && !_isOpen;
    public override bool addsToPresent => true;
    public override bool holdsRecords => !isShared;

    // A type without a parameterless constructor is immutable, so copies share it.
    private bool isMade => !_isOpen && FieldPlan.Of(type).canMake;
    private readonly bool _isOpen = type.IsAbstract || type == typeof(object);

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        var named = value.text == "" ? null : scope.types.Find(value.text, type);
        bool isRecord = value.kind == ValueKind.Record || (value.kind == ValueKind.Word && !typeof(EngineObject).IsAssignableFrom(named));
        if (type.IsInterface && (!isRecord || named is null))
            return (result = scope.Find(value, value.text, type)) is not null;
        if (!isRecord || (value.text == "" && result is null && !isMade))
            return scope.Refuse(value, wanted);
        if (value.text != "" && named is null)
        {
            scope.Error(value, scope.types.Explain(value.text, type, type.Name));
            return false;
        }
        if (result is null || (named is not null && result.GetType() != named))
            result = FieldPlan.Of(named ?? type).Make();
        FieldPlan.Of(result.GetType()).Read(value.fields, result, scope);
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer)
    {
        if (value is EngineObject target)
        {
            writer.AppendLink(target, type);
            return;
        }
        bool isStandardType = standard?.GetType() == value.GetType();
        if (value.GetType() != type && !isStandardType)
            writer.Append(writer.types.GetShortestName(value.GetType(), type));
        writer.OpenBrace();
        FieldPlan.Of(value.GetType()).Write(value, isStandardType ? standard! : FieldPlan.Of(value.GetType()).standard, writer);
        writer.CloseBrace();
    }

    public override bool AreEqual(object? left, object? right, CopyContext context)
    {
        if (ReferenceEquals(context.Map(left), right))
            return true;
        if (left is null or EngineObject || left.GetType() != right?.GetType())
            return false;
        return Of(left.GetType()) is RecordType ? FieldPlan.Of(left.GetType()).AreEqual(left, right, context) : Equals(left, right);
    }

    public override object? Copy(object? value, object? present, CopyContext context)
    {
        if (value is null)
            return null;
        if (value is EngineObject)
            return context.Map(value);
        var actual = value.GetType();
        if (actual != type && Of(actual) is not RecordType)
            return Of(actual).Copy(value, present, context);
        var plan = FieldPlan.Of(actual);
        if (!plan.canMake)
            return value;
        var copy = context.fillsInPlace && present?.GetType() == actual ? present : plan.Make();
        plan.Copy(value, copy, context);
        if (copy != value)
            (copy as IAuthoredRecord)?.OnAfterDeserialize();
        return copy;
    }

    public override void VisitRecords(object value, Action<object> visit)
    {
        if (value is EngineObject)
            return;
        FieldPlan.Of(value.GetType()).VisitRecords(value, visit);
        visit(value);
    }
}
