/*
 * Builds command line options that accept a number of type T between two limits, both included,
 * and report anything else as a parse error.
 */
using System.CommandLine;
using System.Globalization;
using System.Numerics;

namespace App;

/// <summary>An option whose value is a number in a range.</summary>
internal static class NumberOption
{
    public static Option<T> Create<T>(string name, string description, T usual, T min, T max)
        where T : struct, INumber<T> =>
        new(name)
        {
            Description = description,
            HelpName = "number",
            DefaultValueFactory = _ => usual,
            CustomParser = result =>
            {
                var text = result.Tokens[0].Value;
                // NaN fails both comparisons, so the negated range test refuses it, which value <
                // min || value > max would not.
                if (!T.TryParse(text, CultureInfo.InvariantCulture, out var value) || !(value >= min && value <= max))
                    result.AddError($"{name} takes a number from {min} to {max}, not '{text}'.");
                return value;
            },
        };
}
