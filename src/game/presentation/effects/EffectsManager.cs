using System.Numerics;

namespace Game;

/// <summary>Hands out effects by number. A template's number is found once and holds as long as the match.</summary>
public sealed class EffectsManager : SingletonBehaviour<EffectsManager>
{
    public const string effectsDirectory = "Effects";

    /// <summary>Each match numbers its effects anew.</summary>
    protected override bool keepAcrossScenes => false;

    private RecycleableBehaviourLoader<Effect> _effectsLoader = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _effectsLoader = new(effectsDirectory);
    }

    private static bool isUnseen => NetworkTransportManager.state == NetworkTransportManagerState.Server && Platform.graphics == null;

    /// <summary>-1 for no template, and for one from outside of the effects' folder.</summary>
    public int GetEffectId(Effect? template) => _effectsLoader.GetTemplateRecyclerIndex(template);

    public Effect? CreateEffect(int effectId) => CreateEffect(effectId, default);

    public Effect? CreateEffect(int effectId, Vector3 position) => CreateEffect(effectId, position, Quaternion.Identity);

    public Effect? CreateEffect(int effectId, Vector3 position, Quaternion rotation) =>
        CreateEffect(effectId, position, rotation, Vector3.One);

    /// <summary>None for a number that no effect has, and on a server at which nobody looks.</summary>
    public Effect? CreateEffect(int effectId, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (isUnseen || _effectsLoader.GetObject(effectId) is not { } effect)
            return null;
        effect.transform.position = position;
        effect.transform.rotation = rotation;
        effect.transform.localScale = scale;
        return effect;
    }
}
