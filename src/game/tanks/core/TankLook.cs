using System.Numerics;

namespace Game.TankComponents;

/// <summary>Shows a tank: its avatar, damage and heal flashes, the team-coloured ring and the death effect.</summary>
internal sealed class TankLook
{
    public Avatar.Tank? avatar { get; private set; }

    /// <summary>The avatar's scale at its current level, when nothing animates it.</summary>
    public Vector3 scale
    {
        get => _scale;
        set => ShowScale(_scale = value);
    }

    private readonly Tank _tank;
    private readonly NetworkWorldIdMessageHandlerDelayed<ChangeInvisibleMessage> _changeInvisibleMessageHandler;
    private readonly int _deathEffectId;
    private bool _invisible;
    private bool _isInClosedCapsule;
    private Vector3 _scale;

    public TankLook(Tank tank)
    {
        _tank = tank;
        _changeInvisibleMessageHandler = new(tank.id, (message, _) => invisible = message.invisible);
        _deathEffectId = EffectsManager.instance.GetEffectId(tank.deathEffectTemplate);
    }

    public bool invisible
    {
        get => _invisible;
        set
        {
            if (_invisible == value)
                return;
            _invisible = value;
            RefreshVisibility();
            if (_tank.localAuthority)
                _changeInvisibleMessageHandler.QueueMessage().invisible = value;
        }
    }

    /// <summary>A tank that spawns is hidden until its capsule opens.</summary>
    public bool isInClosedCapsule
    {
        set
        {
            _isInClosedCapsule = value;
            RefreshVisibility();
        }
    }

    public void SetAvatar(Avatar.Tank? template, Material? skin)
    {
        ReturnAvatar();
        avatar = Avatar.Tank.GetAvatar(template);
        avatar?.Initialize(_tank, skin);
        _scale = avatar?.transform.localScale ?? Vector3.One;
        RefreshVisibility();
    }

    /// <summary>Changes the size for an animation, while <see cref="scale"/> stays.</summary>
    public void ShowScale(Vector3 size)
    {
        if (avatar != null)
            avatar.transform.localScale = size;
    }

    private void RefreshVisibility()
    {
        if (avatar != null)
            avatar.invisible = _invisible || _isInClosedCapsule;
    }

    /// <summary>Called when the tank is removed, whether or not it leaves a wreck.</summary>
    public void Clear()
    {
        _invisible = _isInClosedCapsule = false;
        ReturnAvatar();
    }

    private void ReturnAvatar()
    {
        avatar?.recycler.DeactivateObject(avatar);
        avatar = null;
    }

    public void Damage() => avatar?.Damage(_tank.damageMaterial, _tank.damageDuration);

    public void Heal(bool vampire)
    {
        (vampire ? _tank.vampireParticle : _tank.healParticle).OrNull()?.Prolong();
        avatar?.Heal(_tank.healMaterial, _tank.healDuration);
    }

    /// <summary>Leaves the avatar behind as a wreck, which returns to its pool by itself.</summary>
    public void Explode()
    {
        EffectsManager.instance.CreateEffect(_deathEffectId, _tank.transform.position, _tank.transform.rotation);
        avatar?.Explode(_tank.destroyedMaterial);
        avatar = null;
    }

    /// <summary>Called before each player's camera renders.</summary>
    public void ShowTo(TankPlayer player)
    {
        if (avatar == null)
            return;
        bool owner = _tank.IsOwner(player),
            teammate = _tank.IsTeammate(player);
        avatar.OnTeamCameraBeginRender(teammate, ui: _tank.leveling && owner, owner);
        if (_tank.shieldEffect is { } shield)
            shield.drawn = !_invisible || owner || teammate;
        if (_tank.mark == null)
            return;
        var color =
            owner ? _tank.ownMarkColor
            : teammate ? _tank.teammateMarkColor
            : _tank.enemyMarkColor;
        _tank.mark.color = avatar.sceneObject.activeSelf ? color : Color.clear;
    }
}
