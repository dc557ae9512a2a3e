using System.Globalization;

namespace Game.UI
{
    /// <summary>Removes itself in the running game: only an editor could override the upgrade level.</summary>
    public sealed class SetTankUpgradeLevelSlider : Slider
    {
        public Text upgradeLevel = null!;

        protected override void OnCreate()
        {
            base.OnCreate();
            onChanged += OnValueChanged;
            SceneObject.Destroy(sceneObject);
        }

        private void OnValueChanged(float level)
        {
            TankUpgradeProgress.overrideUpgradeLevel = (int)level;
            upgradeLevel.text = ((int)level).ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Does nothing. Old scenes have it.</summary>
    public sealed class TestMenuConversion : Component;
}

namespace Game.UI.Showcase
{
    /// <summary>Does nothing. Old scenes have it.</summary>
    public sealed class TankSelectionMenuAutoSelector : Component;
}
