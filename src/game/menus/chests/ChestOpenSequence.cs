using System.Numerics;

namespace Game;

/// <summary>The stage on which a chest drops and opens. Its animation's default clip drops the chest.</summary>
public sealed class ChestOpenSequence : Component
{
    public Transform chestModelParent = null!;

    /// <summary>Seconds until the lid opens.</summary>
    public float openDelay = 1.5f;
    public AudioSource impactAudioSource = null!;
    public float impactDelay;

    private static readonly Vector3 _towardsCamera = new(0, 180, 0);

    private Animation _animation = null!;
    private ChestOpenModel? _chestModel;

    protected override void OnCreate()
    {
        _animation = GetComponent<Animation>()!;
        sceneObject.SetActive(false);
    }

    /// <param name="chest">Without one, or without its model, only the callback comes.</param>
    public void Show(Drops.Chest? chest, Action callback)
    {
        Hide();
        if (chest?.openModel is { } template)
        {
            _chestModel = SceneObject.Copy(template, chestModelParent);
            _chestModel.transform.localPosition = Vector3.Zero;
            _chestModel.transform.localEuler = _towardsCamera;
        }
        _animation.Stop();
        _animation.Play();
        impactAudioSource.Play(impactDelay);
        StartRoutine(Open(callback));
    }

    public void Hide()
    {
        StopRoutines();
        if (_chestModel != null)
            SceneObject.Destroy(_chestModel.sceneObject);
        _chestModel = null;
    }

    private Steps Open(Action callback)
    {
        yield return Wait.Seconds(openDelay);
        if (_chestModel != null)
            _chestModel.Open(callback);
        else
            callback();
    }
}
