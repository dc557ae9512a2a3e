using System.Text;

namespace Game;

/// <summary>Parses CSV. A line break at the end of the text adds a last row with one empty cell.</summary>
internal sealed class SpreadsheetReader
{
    private readonly List<List<string>> _rows =
    [
        [],
    ];
    private readonly StringBuilder _cell = new();
    private bool _isQuoted;
    private int _quotes;

    public static List<List<string>> Read(string data)
    {
        var reader = new SpreadsheetReader();
        bool atStart = true;
        foreach (char letter in data)
            atStart = reader.Take(letter, atStart);
        reader.EndCell();
        return reader._rows;
    }

    /// <summary>Returns whether the next letter begins a cell.</summary>
    private bool Take(char letter, bool atStart)
    {
        if (atStart)
        {
            _isQuoted = letter == '"';
            _quotes = _isQuoted ? 1 : 0;
            if (_isQuoted)
                return false;
        }
        // Inside quotes, commas and line breaks are part of the cell.
        if (letter is '\n' or ',' && !(_isQuoted && _quotes % 2 == 1))
        {
            EndCell();
            if (letter == '\n')
                _rows.Add([]);
            return true;
        }
        if (letter == '"')
            _quotes++;
        bool isKept = letter == '"' ? _quotes % 2 == 1 : letter != '\r';
        if (isKept)
            _cell.Append(letter);
        return false;
    }

    private void EndCell()
    {
        _rows[^1].Add(_cell.ToString());
        _cell.Clear();
    }
}
