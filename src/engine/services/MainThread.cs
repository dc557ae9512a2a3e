using System.Collections.Concurrent;

namespace Engine;

/// <summary>Runs actions from other threads on the main thread.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> _posted = new();

    /// <summary>The action runs at the beginning of the next frame, never inside this call.</summary>
    public static void Post(Action action) => _posted.Enqueue(action);

    internal static void Reset() => _posted.Clear();

    internal static void RunPosted()
    {
        for (int count = _posted.Count; count > 0 && _posted.TryDequeue(out var action); count--)
            try
            {
                action();
            }
            catch (Exception exception)
            {
                Log.Error("Posted action failed: " + exception);
            }
    }
}
