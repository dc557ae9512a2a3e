namespace Engine;

/// <summary>A value, or none for null.</summary>
internal sealed class NullableType(FieldType underlying) : FieldType
{
    public override string wanted => underlying.wanted + " or none";
    public override bool takesNone => true;
    public override bool isShared => underlying.isShared;
    public override bool holdsRecords => underlying.holdsRecords;

    public override bool Read(SheetValue value, SheetScope scope, ref object? result) => underlying.Read(value, scope, ref result);

    public override void Write(object value, object? standard, SheetWriter writer) => underlying.Write(value, standard, writer);

    public override bool AreEqual(object? left, object? right, CopyContext context) =>
        left is null || right is null ? left == right : underlying.AreEqual(left, right, context);

    public override object? Copy(object? value, object? present, CopyContext context) =>
        value is null ? null : underlying.Copy(value, present, context);

    public override void VisitRecords(object value, Action<object> visit) => underlying.VisitRecords(value, visit);
}
