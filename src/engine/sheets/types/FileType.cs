namespace Engine;

/// <summary>"icons/coin.svg": a file, relative to the sheet. It must exist.</summary>
internal sealed class FileType : FieldType
{
    public override string wanted => "a file in quotes";
    public override bool takesNone => true;

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind is not (ValueKind.Text or ValueKind.Word))
            return scope.Refuse(value, wanted);
        if (scope.FindFile(value) is not { } file)
            return false;
        result = file;
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer) =>
        writer.AppendText(writer.GetFileFromHere((string)value));
}
