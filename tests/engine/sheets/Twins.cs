/*
 * Two components share the name Twin, so only their namespaces tell them apart when a sheet names
 * one.
 */
namespace Tests.OfSheets.Left
{
    public sealed class Twin : Component
    {
        public int left;
    }
}

namespace Tests.OfSheets.Right
{
    public sealed class Twin : Component
    {
        public int right;
    }
}
