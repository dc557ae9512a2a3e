namespace Engine;

/// <summary>An animation with named states. It is in one of them at a time.</summary>
public class Animator : Animation
{
    /// <summary>A clip, by the name under which it is played.</summary>
    public sealed class State
    {
        public string name = "";
        public AnimationClip clip = null!;

        /// <summary>Starts this state; empty for none.</summary>
        public string trigger = "";
    }

    public State[] states = [];

    /// <summary>Plays a state from its beginning, in place of the present one. Does nothing without a state of that name.</summary>
    public void PlayState(string name) => Enter(Array.Find(states, state => state.name == name));

    public void SetTrigger(string name) => Enter(Array.Find(states, state => state.trigger == name));

    private void Enter(State? state)
    {
        if (state == null)
            return;
        Stop();
        StateOf(state.clip).Restart();
    }
}
