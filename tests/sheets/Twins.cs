namespace Tests.Sheets.Left
{
    public sealed class Twin : Component { public int left; }
}
namespace Tests.Sheets.Right
{
    public sealed class Twin : Component { public int right; }
}
