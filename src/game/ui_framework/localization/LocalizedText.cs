/*
 * Looks up its key when created and again on each language change, until removed. If there is no
 * Localization at creation, it neither subscribes nor touches the label.
 */
using UIDesigner;

namespace Game;

/// <summary>Keeps a label in the player's language. Without a term the label is empty.</summary>
public class LocalizedText : TextAttachment, ILocalizedObject
{
    public string key = "";

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Localization.instance is not { } localization)
            return;
        localization.onLanguageChanged += SetText;
        SetText();
    }

    protected override void OnRemove()
    {
        if (Localization.instance is { } localization)
            localization.onLanguageChanged -= SetText;
    }

    public virtual void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(sceneObject, terms, key, text);

    /// <summary>
    /// A missing instance, an unknown key and a missing translation all yield null here.
    /// </summary>
    private void SetText() => text = Localization.instance?[key] ?? "";
}
