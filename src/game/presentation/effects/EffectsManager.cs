using System.Numerics;

namespace Game;

/// <summary>Creates pooled effects by id. An effect's id is valid for one match.</summary>
public sealed class EffectsManager : SingletonBehaviour<EffectsManager>
{
    public const string effectsDirectory = "Effects";

    /// <summary>Ids are assigned anew in each match.</summary>
    protected override bool keepAcrossScenes => false;

    private RecycleableBehaviourLoader<Effect> _effectsLoader = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _effectsLoader = new(effectsDirectory);
    }

    /// <summary>A dedicated server, on which nobody looks at the match.</summary>
    internal static bool isUnseen => NetworkTransportManager.state == NetworkTransportManagerState.Server && Platform.graphics == null;

    /// <summary>Returns -1 for null or for a template outside the effects folder.</summary>
    public int GetEffectId(Effect? template) => _effectsLoader.GetTemplateRecyclerIndex(template);

    public Effect? CreateEffect(int effectId) => CreateEffect(effectId, default);

    public Effect? CreateEffect(int effectId, Vector3 position) => CreateEffect(effectId, position, Quaternion.Identity);

    public Effect? CreateEffect(int effectId, Vector3 position, Quaternion rotation) =>
        CreateEffect(effectId, position, rotation, Vector3.One);

    /// <summary>Returns null for an invalid id, and on a server without graphics unless the effect is needed there.</summary>
    public Effect? CreateEffect(int effectId, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (isUnseen && _effectsLoader.GetObjectTemplate(effectId) is not { neededByServer: true })
            return null;
        if (_effectsLoader.GetObject(effectId) is not { } effect)
            return null;
        effect.transform.position = position;
        effect.transform.rotation = rotation;
        effect.transform.localScale = scale;
        return effect;
    }
}
