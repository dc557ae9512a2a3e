using System.Reflection;

namespace Game;

/// <summary>Offers a method of a level object to switches. Its number must be unique within the class.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TriggerableStaticObjectMethodAttribute(string displayName, int methodId) : Attribute
{
    /// <summary>By which sheets choose the method.</summary>
    public readonly string displayName = displayName;
    public readonly int methodId = methodId;
}

/// <summary>A method that the objects of one class offer to switches.</summary>
public readonly record struct TriggerableStaticObjectMethod(TriggerableStaticObjectMethodAttribute attribute, MethodInfo methodInfo);

/// <summary>A level object with methods that switches can call, such as a gate that opens.</summary>
public abstract class TriggerableStaticObject : NetworkWorldStaticBehaviour
{
    /// <param name="player">For whom the switch acts.</param>
    /// <returns>Seconds until the effect shows.</returns>
    public delegate float Trigger(TankPlayer.TankPlayerReference player);

    private static readonly Dictionary<Type, TriggerableStaticObjectMethod[]> _typeMethods = [];

    /// <summary>The methods that a class offers, its own and inherited ones.</summary>
    public static IReadOnlyList<TriggerableStaticObjectMethod> GetTriggerableMethods(Type type)
    {
        if (_typeMethods.TryGetValue(type, out var known))
            return known;
        return _typeMethods[type] = [
            .. from method in type.GetMethods()
            let attribute = method.GetCustomAttribute<TriggerableStaticObjectMethodAttribute>()
            where attribute != null
            select new TriggerableStaticObjectMethod(attribute, method),
        ];
    }

    public IReadOnlyList<TriggerableStaticObjectMethod> GetTriggerableMethods() => GetTriggerableMethods(GetType());

    /// <summary>Null when the object has no such method.</summary>
    public Trigger? GetTriggerMethod(int methodId)
    {
        foreach (var (attribute, method) in GetTriggerableMethods())
            if (attribute.methodId == methodId)
                return method.CreateDelegate<Trigger>(this);
        return null;
    }
}
