namespace Game;

/// <summary>Ring buffer of the inputs that the authority has not acknowledged yet, oldest first.</summary>
public sealed class CachedInputStack(int capacity)
{
    public int inputs => _inputCount;
    public bool full => _inputCount >= _inputs.Length;

    private readonly CompressedInput[] _inputs = new CompressedInput[capacity];
    private int _startIndex;
    private int _inputCount;

    /// <summary>An index out of range gives an empty input.</summary>
    public CompressedInput this[int index] => index < _inputCount ? _inputs[(_startIndex + index) % _inputs.Length] : default;

    /// <summary>Check <see cref="full"/> first.</summary>
    public void Add(CompressedInput input) => _inputs[(_startIndex + _inputCount++) % _inputs.Length] = input;

    public void AcknowledgeFirstInput()
    {
        if (_inputCount == 0)
            return;
        _startIndex = (_startIndex + 1) % _inputs.Length;
        _inputCount--;
    }

    public void Clear() => _startIndex = _inputCount = 0;
}
