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
    /// Base of vertices, edges and sectors. Operations that must keep the plan consistent are explicit interface members, reached
    /// through the item's property "inner".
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

        /// <summary>Call this before changing an item.</summary>
        private protected virtual void RegisterUndo(string name) => _levelGeometry.PrepareToChangeGeometry(name);
    }
}
