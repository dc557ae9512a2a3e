using System.Reflection;

namespace Engine;

/// <summary>A call of a component's method from a sheet, with an argument if the sheet gives one.</summary>
internal sealed class SceneCall
{
    public Component? target;
    public string operation = "";
    public object? argument;

    // The cached delegate, and the target it was made for.
    private Delegate? _run;
    private Component? _runTarget;

    public void Run()
    {
        if (target == null)
            return;
        ForgetFormerTarget();
        if (_run is null)
        {
            var method = Find(target, operation, argument is null ? 0 : 1)!;
            object?[] arguments = [argument];
            _run = argument is null ? method.CreateDelegate<Action>(target) : () => method.Invoke(target, arguments);
        }
        ((Action)_run)();
    }

    /// <summary>Passes the value to a method that takes one, unless the sheet gives another.</summary>
    public void Run<T>(T value)
    {
        if (target == null)
            return;
        ForgetFormerTarget();
        if (_run is null && argument is null && Find(target, operation, 1) is { } method)
            _run = method.CreateDelegate<Action<T>>(target);
        if (_run is Action<T> run)
            run(value);
        else
            Run();
    }

    /// <summary>A hot reload can replace the target; the delegate must then be made again.</summary>
    private void ForgetFormerTarget()
    {
        if (!ReferenceEquals(target, _runTarget))
        {
            _run = null;
            _runTarget = target;
        }
    }

    /// <summary>Null after a mistake, which has been reported. The handed type is that of the event's value.</summary>
    public static SceneCall? Read(SheetValue value, SheetScope scope, Type? handed)
    {
        int dot = value.text.LastIndexOf('.');
        if (dot < 0 || value.items.Length > 1 || value.kind is not (ValueKind.Word or ValueKind.Text or ValueKind.Call))
        {
            scope.Refuse(value, "a component and its operation, as in Menu.OnPlayButtonClicked,");
            return null;
        }
        var name = value.text[..dot];
        var operation = value.text[(dot + 1)..];
        if (scope.Find<EngineObject>(value, name) is not { } found)
            return null;
        var components = found is Component named ? [named, .. named.sceneObject.components] : ((SceneObject)found).components;
        foreach (var component in components)
        {
            var type = Find(component, operation, 1)?.GetParameters()[0].ParameterType;
            var call = new SceneCall { target = component, operation = operation };
            if (value.items.Length == 1 && type is not null)
                return scope.Read(value.items[0], FieldType.Of(type), ref call.argument) ? call : null;
            if (value.items.Length == 0 && ((type == handed && type is not null) || Find(component, operation, 0) is not null))
                return call;
        }
        var operations = components
            .SelectMany(static component => component.GetType().GetMethods())
            .Where(IsOperation)
            .Select(static method => method.Name);
        var what = value.items.Length > 0 ? "operation that takes a value," : "operation";
        scope.Error(value, $"{name} has no {what} '{operation}'{NearestName.Suggest(operation, operations)}");
        return null;
    }

    public void Write(SheetWriter writer)
    {
        writer.AppendName(writer.GetLink(target!, typeof(Component)) + "." + operation);
        if (argument is null)
            return;
        writer.Append("(");
        writer.AppendValue(argument, Find(target!, operation, 1)!.GetParameters()[0].ParameterType);
        writer.Append(")");
    }

    private static MethodInfo? Find(Component component, string operation, int arguments) =>
        Array.Find(
            component.GetType().GetMethods(),
            method => method.Name == operation && method.GetParameters().Length == arguments && IsOperation(method)
        );

    private static bool IsOperation(MethodInfo method) =>
        method is { IsStatic: false, IsSpecialName: false, ContainsGenericParameters: false } && method.ReturnType == typeof(void);
}
