/*
 * Holds the scene's listener transform while a network world exists. Creation mutes the global
 * fade, the FadeIn routine raises it, and PlaceListener moves the listener every frame.
 */
using System.Numerics;

namespace Game;

/// <summary>Places the audio listener between player and camera, and fades the sound in when a match starts.</summary>
internal static class MatchAudioListener
{
    private const float silence = 1;
    private const float fadeDuration = 3;

    private static Transform? _audioListenerTransform;

    public static void OnNetworkWorldCreated()
    {
        var listeners = new List<AudioListener>();
        Scenes.FindAll(listeners);
        // Without a listener in the scene this stays null, and PlaceListener does nothing.
        _audioListenerTransform = listeners.Count > 0 ? listeners[0].transform : null;
        AudioListener.fade = 0;
    }

    public static void OnNetworkWorldDestroyed()
    {
        _audioListenerTransform = null;
        // The fade is global, so it must return to full even when FadeIn was cut short.
        AudioListener.fade = 1;
    }

    public static Steps FadeIn()
    {
        yield return Wait.Seconds(silence);
        yield return Wait.Frame;
        // Rises linearly, reaching 0.5 after 1.5 seconds. The loop stops before the full duration,
        // so the exact 1 is set afterwards.
        for (float time = Time.deltaTime; time < fadeDuration; time += Time.deltaTime)
        {
            AudioListener.fade = time / fadeDuration;
            yield return Wait.Frame;
        }
        AudioListener.fade = 1;
    }

    /// <param name="normalizedDistance">0 places it at the player, 1 at the camera.</param>
    public static void PlaceListener(Vector2 player, Transform? camera, float normalizedDistance)
    {
        if (_audioListenerTransform == null || camera == null)
            return;
        _audioListenerTransform.position = Vector3.Lerp(new(player, 0), camera.position, normalizedDistance);
        _audioListenerTransform.rotation = camera.rotation;
    }
}
