namespace Game;

public sealed partial class LevelGeometry
{
    internal interface ILevelItemInternal
    {
        LevelGeometry levelGeometry { get; set; }
        int index { get; set; }
    }

    internal interface ILevelItemIdInternal
    {
        long id { get; }
    }

    /// <summary>
    /// What vertices, edges and sectors have in common. The operations that keep the plan consistent
    /// stand behind each item's property "inner", so that nobody outside meets them by chance.
    /// </summary>
    public abstract class LevelItemInternal : ILevelItemInternal
    {
        private protected LevelGeometry _levelGeometry = null!;

        LevelGeometry ILevelItemInternal.levelGeometry
        {
            get => GetLevelGeometry();
            set => SetLevelGeometry(value);
        }
        int ILevelItemInternal.index
        {
            get => GetIndex();
            set => SetIndex(value);
        }

        private protected abstract int GetIndex();
        private protected abstract void SetIndex(int newIndex);

        private protected virtual LevelGeometry GetLevelGeometry() => _levelGeometry;

        private protected virtual void SetLevelGeometry(LevelGeometry levelGeometry) => _levelGeometry = levelGeometry;

        /// <summary>To be called before an item changes.</summary>
        private protected virtual void RegisterUndo(string name) => _levelGeometry.PrepareToChangeGeometry(name);
    }
}
