/*
 * Sends each sample through a bit buffer into a second, emptied instance of the same message and
 * compares the two by reflection. FindFaults runs on the server of a small match, calls Transfer
 * for each pair, and gathers faults as lines of text instead of stopping at the first, so that one
 * run lists them all. It also reports fields that no sample fills and message types without a
 * sample, so a new message fails the test until it has a line.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using Tests.OfTanks;

namespace Tests.OfNetwork;

/// <summary>Writes and reads the <see cref="MessageSamples"/>. Each message type of the game must have one.</summary>
public class MessageTests
{
    /// <summary>
    /// DeclaredOnly limits a search to one class, so callers walk GetBases; a plain search on the
    /// derived type would miss private members of its bases.
    /// </summary>
    private const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private const float rounding = 0.02f;

    /// <summary>They hold no values of their own but the states and messages of objects; the wire tests read them bit by bit.</summary>
    private static readonly Type[] _carriers =
    [
        typeof(NetworkWorldId.NetworkWorldObjectsMessage),
        typeof(NetworkWorldId.NetworkWorldAddVisibleIdsMessage),
        typeof(NetworkWorldId.NetworkedWorldUpdateOwnedObjectMessage),
    ];

    [Test]
    public void EveryMessageIsReadAsItWasWritten()
    {
        using var match = new GunMatch(clients: 1, more: MessageSamples.assets);
        Assert.That(match.tanks.server.Run(static () => FindFaults()), Is.Empty);
    }

    private static string[] FindFaults()
    {
        TankMatch.GetTank(1).transform.position = new(2, 2, 0); // in the grid's first cell, which a reader takes for the centre
        Frame.Run(0.02);
        var faults = new List<string>();
        var samples = MessageSamples.Create();
        // Made the same way, so that objects which only help to read are in place; just the fields
        // that travel are emptied below.
        var received = MessageSamples.Create();
        var emptyFields = new HashSet<string>();
        var filledFields = new HashSet<string>();
        for (int i = 0; i < samples.Length; i++)
        {
            foreach (var field in GetValueFields(samples[i].GetType()))
            {
                // A field at its default proves nothing, as it would also match if it were not
                // sent. One filled sample is enough: weaponIndex is 0 in one WeaponFiredMessage
                // and 1 in the other.
                bool isFilled = !AreEqual(field.GetValue(samples[i]), GetDefault(field.FieldType));
                (isFilled ? filledFields : emptyFields).Add(Describe(samples[i], field));
                // Otherwise the reader would already hold the right value, and a forgotten read
                // would pass.
                field.SetValue(received[i], GetDefault(field.FieldType));
            }
            faults.AddRange(Transfer(samples[i], received[i]));
        }
        faults.AddRange(emptyFields.Except(filledFields).Select(static field => field + " is empty in every sample"));
        faults.AddRange(
            typeof(NetworkWorld)
                .Assembly.GetTypes()
                .Where(IsMessage)
                .Except(samples.Select(static sample => sample.GetType()))
                .Select(static type => $"{type.FullName} has no line in {nameof(MessageSamples)}.cs")
        );
        return [.. faults];
    }

    private static bool IsMessage(Type type) =>
        !type.IsAbstract && GetBases(type).Any(IsMessageBase) && !_carriers.Any(carrier => carrier.IsAssignableFrom(type));

    private static bool IsMessageBase(Type type) =>
        type == typeof(NetworkTransportMessage)
        || (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(NetworkWorldIdMessage<>));

    private static IEnumerable<Type> GetBases(Type type)
    {
        // From the class itself upwards; Call relies on this order to find the most derived method
        // first.
        for (var current = type; current != null; current = current.BaseType)
            yield return current;
    }

    private static IEnumerable<string> Transfer(object sample, object received)
    {
        if (sample is NetworkTransportMessage { valid: false })
            yield return sample.GetType().FullName + " is not in the " + nameof(NetworkTransportMessageTable);
        var connection = TankMatch.GetPlayer(1).id.owner!;
        var writer = new BitWriter(1024);
        var reader = new BitReader(writer.buffer);
        if (sample is NetworkTransportMessage)
        {
            Call(sample, "WriteValues", writer, connection);
            Call(received, "ReadValues", reader, connection);
        }
        else
        {
            Call(sample, "WriteData", writer, connection);
            Call(received, "ReadData", reader, connection, 0f);
        }
        // Values alone do not show this: a reader that stops early can match and still leave
        // whatever follows to start at a wrong bit.
        if (writer.bitIndex != reader.bitIndex)
            yield return $"{sample.GetType().FullName} writes {writer.bitIndex} bits and reads {reader.bitIndex}";
        foreach (var field in GetValueFields(sample.GetType()))
            if (!AreEqual(field.GetValue(sample), field.GetValue(received)))
                yield return $"{Describe(sample, field)} is written as {field.GetValue(sample)} and read as {field.GetValue(received)}";
    }

    /// <summary>
    /// DoNotWrapExceptions lets a message's own exception surface instead of a
    /// TargetInvocationException.
    /// </summary>
    private static void Call(object message, string method, params object[] arguments) =>
        GetBases(message.GetType())
            .Select(type => type.GetMethod(method, own))
            .First(static found => found != null)!
            .Invoke(message, BindingFlags.DoNotWrapExceptions, binder: null, arguments, culture: null);

    /// <summary>Public fields and properties that travel.</summary>
    private static IEnumerable<FieldInfo> GetValueFields(Type type)
    {
        var fields = GetBases(type)
            .TakeWhile(static current => !IsMessageBase(current))
            .SelectMany(static current => current.GetFields(own))
            .ToList();
        // Automatic properties keep their value in a private field whose name ends this way.
        return fields.Where(field =>
            (field.IsPublic || field.Name.EndsWith("k__BackingField"))
            && IsValue(field.FieldType)
            && !fields.Exists(other => other.Name == field.Name + "IsLocalOwner") // which is sent in place of the player
        );
    }

    /// <summary>Anything else helps to write and read.</summary>
    private static bool IsValue(Type type) =>
        type.IsValueType || type == typeof(string) || type.IsArray || typeof(Asset).IsAssignableFrom(type);

    private static object? GetDefault(Type type) => type.IsValueType ? Activator.CreateInstance(type) : null;

    /// <summary>
    /// A backing field has the property's name between &lt; and &gt;, so the split gives an empty
    /// part first and then the name.
    /// </summary>
    private static string Describe(object message, FieldInfo field) =>
        $"{message.GetType().FullName}.{field.Name.Split('<', '>').First(static part => part != "")}";

    /// <summary>
    /// The order of the cases matters. Null goes first, since later ones call methods on left;
    /// floats come before Equals, which allows no rounding; quaternions come before structs, as a
    /// quaternion and its negative are the same turn, hence Abs. Structs are compared field by
    /// field, so that floats inside them get the tolerance too: 0.127 and 0.13 are equal, 300.25
    /// and 300.3 are not.
    /// </summary>
    private static bool AreEqual(object? left, object? right) =>
        (left, right) switch
        {
            (null, _) or (_, null) => left == right,
            (string, _) => left.Equals(right),
            (float from, float to) => MathF.Abs(from - to) < rounding,
            (Quaternion from, Quaternion to) => MathF.Abs(Quaternion.Dot(from, to)) > 1 - rounding * rounding,
            (IEnumerable from, IEnumerable to) => AreAllEqual([.. from.Cast<object>()], [.. to.Cast<object>()]),
            _ when left.GetType() is { IsValueType: true, IsPrimitive: false, IsEnum: false } type => type.GetFields(own)
                .All(field => AreEqual(field.GetValue(left), field.GetValue(right))),
            _ => left.Equals(right),
        };

    /// <summary>
    /// Zip stops at the shorter array, so the lengths must be compared as well.
    /// </summary>
    private static bool AreAllEqual(object[] left, object[] right) =>
        left.Length == right.Length && left.Zip(right).All(static pair => AreEqual(pair.First, pair.Second));
}
