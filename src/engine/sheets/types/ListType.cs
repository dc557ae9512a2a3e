using System.Collections;

namespace Engine;

/// <summary>[a, b]: an array or a list.</summary>
internal sealed class ListType(Type type, Type itemType) : FieldType
{
    private readonly FieldType _item = Of(itemType);

    public override string wanted => "a list in [ ]";
    public override bool takesNone => true;
    public override bool isShared => false;
    public override bool holdsRecords => _item.holdsRecords;

    public override bool Read(SheetValue value, SheetScope scope, ref object? result)
    {
        if (value.kind != ValueKind.List)
            return scope.Refuse(value, wanted);
        var items = Array.CreateInstance(itemType, value.items.Length);
        bool complete = true;
        for (int i = 0; i < items.Length; i++)
        {
            object? item = null;
            if (scope.Read(value.items[i], _item, ref item))
                items.SetValue(item, i);
            else
                complete = false;
        }
        if (complete)
            result = type.IsArray ? items : Activator.CreateInstance(type, items);
        return complete;
    }

    public override void Write(object value, object? standard, SheetWriter writer)
    {
        var items = (IList)value;
        writer.Append("[");
        for (int i = 0; i < items.Count; i++)
        {
            writer.AppendSeparator(i);
            writer.AppendValue(_item, items[i], null);
        }
        writer.Append("]");
    }

    public override bool AreEqual(object? left, object? right, CopyContext context)
    {
        if (left is not IList some || right is not IList others || some.Count != others.Count)
            return left == right;
        for (int i = 0; i < some.Count; i++)
            if (!_item.AreEqual(some[i], others[i], context))
                return false;
        return true;
    }

    public override object? Copy(object? value, object? present, CopyContext context)
    {
        if (value is not IList items)
            return null;
        var old = context.fillsInPlace ? (IList?)present : null;
        if (type.IsArray)
        {
            var copy = (IList)((Array)value).Clone();
            if (!_item.isShared || context.fillsInPlace)
                for (int i = 0; i < copy.Count; i++)
                    copy[i] = _item.Copy(items[i], ItemOf(old, i), context);
            return copy;
        }
        var list = (IList)Activator.CreateInstance(type, items)!;
        for (int i = 0; i < list.Count; i++)
            list[i] = _item.Copy(items[i], ItemOf(old, i), context);
        if (old is null)
            return list;
        old.Clear();
        foreach (var item in list)
            old.Add(item);
        return old;
    }

    public override void VisitRecords(object value, Action<object> visit)
    {
        foreach (var item in (IList)value)
            if (item is not null)
                _item.VisitRecords(item, visit);
    }

    private static object? ItemOf(IList? items, int index) => items is not null && index < items.Count ? items[index] : null;
}
