using System.Numerics;

namespace Game.UI;

/// <summary>One group of the friends screen. It grows by a column whenever the last one is full.</summary>
public sealed class FriendsListFriendCategory : ScrollListElement<FriendsListFriendCategorySettings>
{
    public RectTransform friendsParent = null!;
    public Text categoryName = null!;
    public Text countText = null!;

    /// <summary>Takes the colour of the category.</summary>
    public Image mark = null!;
    public int horizontalPadding;

    private FriendsList _friendsList = null!;

    public override void Initialize(ScrollList<FriendsListFriendCategorySettings> parent)
    {
        base.Initialize(parent);
        _friendsList = (FriendsList)parent;
    }

    public override void Refresh(int listIndex)
    {
        base.Refresh(listIndex);
        categoryName.text = item.localizedName;
        countText.text = item.friends.Count.ToString();
        mark.color = item.color;
        var recycler = item.friendsRecycler!;
        while (recycler.activeObjects < item.friends.Count)
        {
            var made = recycler.ActivateObject();
            made.Initialize(_friendsList);
            made.transform.SetParent(friendsParent, keepWorld: false);
        }
        Arrange(recycler.firstActiveNode);
    }

    private void Arrange(LinkedListNode<FriendsListFriend>? node)
    {
        int rows = Math.Max(1, _friendsList.rows);
        int lastColumn = (item.friends.Count - 1) / rows;
        var cell = ((RectTransform)item.friendTemplate.sceneObject.transform).sizeDelta;
        transform.sizeDelta = new((lastColumn + 1) * cell.X + 2 * horizontalPadding, rows * cell.Y);
        var origin = new Vector2(-lastColumn * cell.X / 2, (rows - 1) * cell.Y / 2);
        for (int i = 0; node is not null; node = node.Next, i++)
        {
            var place = node.Value.transform;
            place.localPosition = new(origin.X + i / rows * cell.X, origin.Y - i % rows * cell.Y, 0);
            place.localScale = Vector3.One;
            node.Value.Refresh(item.friends[i]);
        }
    }
}
