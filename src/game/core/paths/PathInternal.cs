using System.Numerics;

namespace Utilities;

/// <summary>The base of a path, and the only code that may set a point's index, owner and raw position.</summary>
public abstract class PathInternal<T>
    where T : PathPoint<T>, new()
{
    protected interface IPathPointInternal
    {
        int index { set; }
        Path<T> path { set; }

        /// <summary>The local position as it is: not constrained, not spaced, without a refresh.</summary>
        Vector3 position { set; }
    }

    /// <summary>The place of a point in its path.</summary>
    public abstract class PathPointInternal : IPathPointInternal
    {
        public int index => _index;
        public Path<T>? path => _path;

        int IPathPointInternal.index
        {
            set => _index = value;
        }
        Path<T> IPathPointInternal.path
        {
            set => _path = value;
        }
        Vector3 IPathPointInternal.position
        {
            set => SetPositionInternal(value);
        }

        private int _index;
        private Path<T>? _path;

        protected abstract void SetPositionInternal(Vector3 position);
    }

    protected static void SetPathPointPath(T point, Path<T> path) => ((IPathPointInternal)point).path = path;

    protected static void SetPointIndex(T point, int index) => ((IPathPointInternal)point).index = index;

    protected static void SetPointPosition(T point, Vector3 position) => ((IPathPointInternal)point).position = position;

    protected static void SetPathPointInternalValues(T point, Path<T> path, int index)
    {
        SetPathPointPath(point, path);
        SetPointIndex(point, index);
    }
}
