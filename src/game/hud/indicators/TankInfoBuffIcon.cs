namespace Game.UI;

/// <summary>One buff of a tank, with the time that is left of it.</summary>
public sealed class TankInfoBuffIcon : RecycleableBehaviour<TankInfoBuffIcon>
{
    public Image buffIcon = null!;
    public Image progressIcon = null!;

    public void UpdateDisplay(TankBuffManager.ActiveTankBuff active)
    {
        var buff = active.buff!;
        buffIcon.sprite = buff.icon;
        progressIcon.sceneObject.SetActive(buff.duration > 0);
        if (buff.duration > 0)
            progressIcon.fill = 1 - (NetworkTime.now - active.addTime) / buff.duration;
    }
}
