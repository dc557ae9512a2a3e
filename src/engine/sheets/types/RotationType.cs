using System.Numerics;

namespace Engine;

/// <summary>45 degrees about z, or (x, y, z) in degrees. Four numbers are a quaternion, for rotations that no round angles give.</summary>
internal sealed class RotationType : FieldType
{
    public override string wanted => "degrees about z, or (x, y, z)";

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind == ValueKind.Number)
        {
            result = Euler.AboutZ((float)value.number);
            return true;
        }
        Span<float> parts = stackalloc float[4];
        if (value.kind != ValueKind.Tuple || value.items.Length is not (3 or 4))
            return scope.Refuse(value, wanted);
        for (int i = 0; i < value.items.Length; i++)
        {
            if (value.items[i].kind != ValueKind.Number)
                return scope.Refuse(value.items[i], "a number");
            parts[i] = (float)value.items[i].number;
        }
        bool isAngles = value.items.Length == 3;
        result = isAngles ? Euler.ToRotation(new(parts[0], parts[1], parts[2])) : new Quaternion(parts[0], parts[1], parts[2], parts[3]);
        return true;
    }

    public override void Write(object value, object? standard, SheetWriter writer)
    {
        var rotation = (Quaternion)value;
        var angles = Euler.FromRotation(rotation);
        for (int digits = 0; digits <= 4; digits++)
        {
            var rounded = new Vector3(MathF.Round(angles.X, digits), MathF.Round(angles.Y, digits), MathF.Round(angles.Z, digits));
            if (Euler.ToRotation(rounded) != rotation)
                continue;
            if (rounded is { X: 0, Y: 0 })
                FieldType.Of(typeof(float)).Write(rounded.Z, null, writer);
            else
                FieldType.Of(typeof(Vector3)).Write(rounded, null, writer);
            return;
        }
        FieldType.Of(typeof(Vector4)).Write(new Vector4(rotation.X, rotation.Y, rotation.Z, rotation.W), null, writer);
    }
}
