namespace Engine;

/// <summary>"Ready in {0}"; a single word needs no quotes.</summary>
internal sealed class StringType : FieldType
{
    public override string wanted => "a text in quotes";
    public override bool takesNone => true;

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind is not (ValueKind.Text or ValueKind.Word))
            return scope.Refuse(value, wanted);
        result = value.text;
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer) => writer.AppendText((string)value);
}
