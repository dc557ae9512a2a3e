namespace Game;

/// <summary>The localization of the interface: looks up the term for a key in the current language.</summary>
[SingletonAssetPath("Localization")]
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
        SwitchCurrentLanguage(SystemLanguageToCode(SystemLanguages.current));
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

    public void SwitchCurrentLanguage(LanguageCode code) => _currentLanguage = LoadLanguage(FindNearest(code));

    public static LanguageCode SystemLanguageToCode(SystemLanguage systemLanguage) =>
        systemLanguage switch
        {
            SystemLanguage.Afrikaans => LanguageCode.AF,
            SystemLanguage.Arabic => LanguageCode.AR,
            SystemLanguage.Basque => LanguageCode.EU,
            SystemLanguage.Belarusian => LanguageCode.BE,
            SystemLanguage.Bulgarian => LanguageCode.BG,
            SystemLanguage.Catalan => LanguageCode.CA,
            SystemLanguage.Chinese or SystemLanguage.ChineseSimplified => LanguageCode.ZH,
            SystemLanguage.ChineseTraditional => LanguageCode.ZH_TW,
            SystemLanguage.Czech => LanguageCode.CS,
            SystemLanguage.Danish => LanguageCode.DA,
            SystemLanguage.Dutch => LanguageCode.NL,
            SystemLanguage.English => LanguageCode.EN,
            SystemLanguage.Estonian => LanguageCode.ET,
            SystemLanguage.Faroese => LanguageCode.FO,
            SystemLanguage.Finnish => LanguageCode.FI,
            SystemLanguage.French => LanguageCode.FR,
            SystemLanguage.German => LanguageCode.DE,
            SystemLanguage.Greek => LanguageCode.EL,
            SystemLanguage.Hebrew => LanguageCode.HE,
            SystemLanguage.Hungarian => LanguageCode.HU,
            SystemLanguage.Icelandic => LanguageCode.IS,
            SystemLanguage.Indonesian => LanguageCode.ID,
            SystemLanguage.Italian => LanguageCode.IT,
            SystemLanguage.Japanese => LanguageCode.JA,
            SystemLanguage.Korean => LanguageCode.KO,
            SystemLanguage.Latvian => LanguageCode.LV,
            SystemLanguage.Lithuanian => LanguageCode.LT,
            SystemLanguage.Norwegian => LanguageCode.NO,
            SystemLanguage.Polish => LanguageCode.PL,
            SystemLanguage.Portuguese => LanguageCode.PT,
            SystemLanguage.Romanian => LanguageCode.RO,
            SystemLanguage.Russian => LanguageCode.RU,
            SystemLanguage.SerboCroatian => LanguageCode.SH,
            SystemLanguage.Slovak => LanguageCode.SK,
            SystemLanguage.Slovenian => LanguageCode.SL,
            SystemLanguage.Spanish => LanguageCode.ES,
            SystemLanguage.Swedish => LanguageCode.SV,
            SystemLanguage.Thai => LanguageCode.TH,
            SystemLanguage.Turkish => LanguageCode.TR,
            SystemLanguage.Ukrainian => LanguageCode.UK,
            SystemLanguage.Vietnamese => LanguageCode.VI,
            _ => LanguageCode.N,
        };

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
