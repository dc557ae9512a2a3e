/*
 * Fills one group from its category: Refresh writes the heading and takes rows from the category's
 * recycler until each friend has one, then Arrange places and binds them. SampleFriends must have
 * run before, since it creates the recycler and collects the friends.
 */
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
        // Only ever adds rows. Surplus ones are gone because FriendsList.Refresh puts all active
        // rows back beforehand.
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
        var cell = ((RectTransform)item.friendTemplate.sceneObject.transform).sizeDelta;
        var grid = new LayoutGrid(transform, item.friends.Count, cell, _friendsList.rows, horizontalPadding);
        // The node at place i shows friend i. The loop follows the nodes, so more active rows than
        // friends would run past the end of the list.
        for (int i = 0; node is not null; node = node.Next, i++)
        {
            grid.Place(node.Value.transform, i);
            node.Value.Refresh(item.friends[i]);
        }
    }
}
