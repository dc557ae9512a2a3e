using System.Text;

namespace Game;

/// <summary>A grid of texts, read from CSV. Missing cells at the end of a short row are null.</summary>
public class Spreadsheet
{
    public int rows => _rows;
    public int columns => _columns;

    /// <summary>A cell; null outside the grid.</summary>
    public string? this[int row, int column] =>
        row >= 0 && row < _rows && column >= 0 && column < _columns ? _cells[row * _columns + column] : null;

    [Authored]
    private string?[] _cells = [];

    [Authored]
    private int _rows;

    [Authored]
    private int _columns;

    protected Spreadsheet() { }

    public Spreadsheet(string data) => Fill(SpreadsheetReader.Read(data));

    /// <summary>Creates a row for each entry: its key and its value.</summary>
    public Spreadsheet(IEnumerable<KeyValuePair<string, string>> map) =>
        Fill([.. map.Select(entry => (List<string>)[entry.Key, entry.Value])]);

    public string ToCSV()
    {
        var text = new StringBuilder();
        for (int row = 0; row < _rows; row++)
        {
            if (row > 0)
                text.Append(Environment.NewLine);
            for (int column = 0; column < _columns; column++)
                text.Append(column > 0 ? ",\"" : "\"").Append(this[row, column]?.Replace("\"", "\"\"")).Append('"');
        }
        return text.ToString();
    }

    public void SaveCSV(string path) => File.WriteAllText(path, ToCSV());

    private void Fill(List<List<string>> lines)
    {
        _rows = lines.Count;
        _columns = lines.Count > 0 ? lines.Max(line => line.Count) : 0;
        _cells = new string?[_rows * _columns];
        for (int row = 0; row < _rows; row++)
            lines[row].CopyTo(_cells!, row * _columns);
    }
}
