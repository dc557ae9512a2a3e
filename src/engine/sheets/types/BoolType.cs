namespace Engine;

/// <summary>true or false.</summary>
internal sealed class BoolType : FieldType
{
    public override string wanted => "true or false";

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value is not { kind: ValueKind.Word, text: "true" or "false" })
            return scope.Refuse(value, wanted);
        result = value.text == "true";
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer) => writer.Append((bool)value ? "true" : "false");
}
