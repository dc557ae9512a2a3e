namespace UIDesigner;

/// <summary>Keeps a number of copies of a template as children of its object. Copies are added and removed at the end.</summary>
public abstract class ObjectInstantiatorAttachment<T> : Component
    where T : Component
{
    [Authored]
    private IntProviderReference _count = new();

    [Authored]
    private T _objectReference = null!;

    private readonly List<T> _objects = [];
    private bool _isMatching;

    protected override void OnStart() => _count.AddValueChangedListener(OnCountChanged, true);

    protected override void OnRemove() => _count.RemoveValueChangedListener(OnCountChanged);

    /// <summary>Called after the new copy has run its OnCreate.</summary>
    protected abstract void OnObjectCreated(T createdObject, int index);

    private void OnCountChanged()
    {
        // Re-entrant: a new copy may change the count, and the loop below then follows the new one.
        if (_isMatching)
            return;
        _isMatching = true;
        try
        {
            while (Math.Max(0, _count.value) is var wanted && _objects.Count != wanted)
                if (_objects.Count > wanted)
                    RemoveLast();
                else
                    AddOne();
        }
        finally
        {
            _isMatching = false;
        }
    }

    private void RemoveLast()
    {
        var last = _objects[^1];
        _objects.RemoveAt(_objects.Count - 1);
        if (last != null)
            SceneObject.Destroy(last.sceneObject);
    }

    private void AddOne()
    {
        var made = SceneObject.Copy(_objectReference, transform);
        _objects.Add(made);
        OnObjectCreated(made, _objects.Count - 1);
    }
}

/// <summary>Creates a row for each element of a list.</summary>
public sealed class ListElementObjectInstantiator : ObjectInstantiatorAttachment<ListElement>
{
    /// <summary>Passed to each row when it is created, such as the index of an outer list.</summary>
    [Authored]
    private IntProviderReference[] _extraIndexProviders = [];

    private int[] _extraIndices = [];

    protected override void OnCreate()
    {
        _extraIndices = new int[_extraIndexProviders.Length];
        base.OnCreate();
    }

    protected override void OnObjectCreated(ListElement createdObject, int index)
    {
        for (int i = 0; i < _extraIndices.Length; i++)
            _extraIndices[i] = _extraIndexProviders[i].value;
        createdObject.Initialize(index, _extraIndices);
    }
}

/// <summary>Tells a row which element of the list it shows.</summary>
public sealed class ListElement : Component
{
    [Authored]
    private LocalIntProvider? _index;

    [Authored]
    private LocalIntProvider[] _extraIndices = [];

    /// <summary>Extra values without a provider to take them are ignored.</summary>
    public void Initialize(int index, ReadOnlySpan<int> extraIndexValues)
    {
        for (int i = 0; i < _extraIndices.Length && i < extraIndexValues.Length; i++)
            _extraIndices[i].SetValue(extraIndexValues[i]);
        _index?.SetValue(index);
    }
}
