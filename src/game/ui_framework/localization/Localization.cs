using UIDesigner;

namespace Game;

/// <summary>The localization of the interface: looks up the term for a key in the current language.</summary>
[SingletonAssetPath("Localization", resourcesPath = "Assets/Localization/Resources/")]
public sealed class Localization : SingletonAsset<Localization>
{
    public const string languagesPath = "Languages/";

    /// <summary>Where an editor keeps the languages.</summary>
    public const string languagesResourcesPath = "Assets/Localization/Resources/";

    /// <summary>The spreadsheet with a column for each language, from which the terms are taken.</summary>
    [ContentFile]
    public string spreadsheet = "";

    public event Action? onLanguageChanged;

    /// <summary>N when no language is loaded. Setting one that is not supported selects the nearest that is.</summary>
    public LanguageCode currentLanguage
    {
        get => _currentLanguage?.language ?? LanguageCode.N;
        set
        {
            if (_currentLanguage?.language == value)
                return;
            var before = _currentLanguage;
            SwitchCurrentLanguage(value);
            if (!ReferenceEquals(before, _currentLanguage))
                Events.Raise(onLanguageChanged);
        }
    }

    /// <summary>The term of a key; null when the key is unknown or the language lacks it.</summary>
    public string? this[string termKey] =>
        _currentLanguage is { } language && _organizedTermKeys.TryGetValue(termKey, out int index) && index < language.terms.Length
            ? language.terms[index]
            : null;

    public IReadOnlyList<LanguageCode> languages => _languages;
    public IReadOnlyList<string> termKeys => _termKeys;

    [Authored]
    private LanguageCode[] _languages = [];

    [Authored]
    private LanguageCode _defaultLanguage;
    private string[] _termKeys = [];

    private readonly HashSet<LanguageCode> _organizedLanguages = [];
    private readonly Dictionary<string, int> _organizedTermKeys = [];
    private Language? _currentLanguage;

    protected override void OnLoaded()
    {
        if (spreadsheet != "" && ReadSpreadsheet() is { } terms)
            CreateLanguages([terms]);
        if (_languages.Length == 0 || _termKeys.Length == 0 || _defaultLanguage == LanguageCode.N)
            return;
        Organize();
        SwitchCurrentLanguage(SystemLanguageToCode(SystemLanguage.current));
    }

    /// <summary>Fills the assets of all languages, and collects the keys.</summary>
    public void CreateLanguages(IReadOnlyList<KeyedSpreadsheet> spreadsheets)
    {
        _termKeys = [.. spreadsheets.SelectMany(keyed => keyed.rowKeys).Distinct()];
        foreach (var code in _languages)
            if (LoadLanguage(code) is { } language)
                language.PopulateTerms(code, _termKeys, spreadsheets);
            else
                Log.Error("No Asset For Language: " + code);
    }

    public void SwitchCurrentLanguage(LanguageCode code)
    {
        _currentLanguage = LoadLanguage(FindNearest(code));
        TextFormat.UseDecimalPoint(this["decimal_point"] ?? ".");
    }

    /// <param name="systemLanguage">Such as "de", "pt-BR" or "zh_TW.UTF-8".</param>
    public static LanguageCode SystemLanguageToCode(string systemLanguage)
    {
        var parts = systemLanguage.Split('.', '@')[0].Split('-', '_');
        return parts[0].ToUpperInvariant() switch
        {
            "IW" => LanguageCode.HE,
            "IN" => LanguageCode.ID,
            "NB" or "NN" => LanguageCode.NO,
            "SR" or "HR" or "BS" => LanguageCode.SH,
            "ZH" when parts.Any(static part => part is "TW" or "HK" or "MO" or "Hant") => LanguageCode.ZH_TW,
            var code => Enum.TryParse(code, out LanguageCode known) ? known : LanguageCode.N,
        };
    }

    /// <summary>The language itself, another variant of English or Portuguese, or the default.</summary>
    private LanguageCode FindNearest(LanguageCode code)
    {
        ReadOnlySpan<LanguageCode> wanted = code switch
        {
            LanguageCode.EN => [LanguageCode.EN, LanguageCode.EN_GB, LanguageCode.EN_US],
            LanguageCode.PT => [LanguageCode.PT, LanguageCode.PT_BR],
            _ => [code],
        };
        foreach (var candidate in wanted)
            if (_organizedLanguages.Contains(candidate))
                return candidate;
        return _defaultLanguage;
    }

    private void Organize()
    {
        _organizedLanguages.Clear();
        _organizedLanguages.UnionWith(_languages);
        _organizedTermKeys.Clear();
        for (int i = 0; i < _termKeys.Length; i++)
            _organizedTermKeys.Add(_termKeys[i], i);
    }

    private KeyedSpreadsheet? ReadSpreadsheet()
    {
        try
        {
            return new(File.ReadAllText(Resources.GetPath(spreadsheet)));
        }
        catch (IOException exception)
        {
            Log.Error("Terms Cannot Be Read: " + exception.Message);
            return null;
        }
    }

    private static Language? LoadLanguage(LanguageCode code) => Resources.Load<Language>(languagesPath + code);
}
