using System.Globalization;
using Game.Ads;

namespace Game;

/// <summary>The words of an offer, which costs a film while there are adverts.</summary>
public sealed class AdvertOffer : Component, ILocalizedObject
{
    public Text sentence = null!;

    /// <summary>Both may name the number of things offered as {0}, and twice that number as {1}.</summary>
    public LocalizedString advertSentence = new();
    public LocalizedString freeSentence = new();
    public UI.ButtonLook acceptButton = null!;

    /// <summary>Shown on the button while it starts a film.</summary>
    public Sprite? filmIcon;

    protected override void OnEnable() => Refresh(0);

    public void Refresh(int count)
    {
        sentence.text = string.Format(
            CultureInfo.InvariantCulture,
            (AdManager.adsEnabled ? advertSentence : freeSentence).text,
            count,
            2 * count
        );
        acceptButton.icon = AdManager.adsEnabled ? filmIcon : null;
        acceptButton.SetCaption(acceptButton.caption.key);
    }

    public void LogTerms(IDictionary<string, string> terms)
    {
        advertSentence.LogTerms(terms);
        freeSentence.LogTerms(terms);
    }
}
