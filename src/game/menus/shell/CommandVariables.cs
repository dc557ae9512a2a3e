using UIDesigner;

namespace Game;

/// <summary>Handles variables and events by which screens give commands.</summary>
internal static class CommandVariables
{
    /// <summary>What a command variable holds while there is no command.</summary>
    public const int none = -1;

    /// <summary>Calls the handler with each index that a screen writes. The variable is reset first, so the handler may change screens.</summary>
    public static void Handle(this VariableCollection variables, VariableName<IntVariable> name, Action<int> handler)
    {
        if (variables.intVariables[name] is not { } variable)
            return;
        variable.AddValueChangeListener(
            () =>
            {
                int index = variable.value;
                if (index < 0)
                    return;
                variable.SetValue(none);
                handler(index);
            },
            execute: true
        );
    }

    public static void Handle(this EventList? events, string name, Action handler)
    {
        if (events?[name] is { } found)
            found.listeners += handler;
    }
}
