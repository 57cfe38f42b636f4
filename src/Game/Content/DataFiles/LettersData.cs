namespace Pelmora.Content.DataFiles;

/// <summary>Words to spell and sums to solve, in packs.</summary>
public sealed class LettersData : DataFile
{
    public List<WordPackData> Words = [];
    public List<WordPackData> Equations = [];
}

public sealed class WordPackData : BaseData
{
    public string PackName = "";
    [NamesSoundBundle] public string SoundBundle = "";
    [NamesEntry(nameof(Words))] public string StartingWordId = "";
    public List<LetterWordData> Words = [];
}

public sealed class LetterWordData : BaseData
{
    public string Word = "";

    /// <summary>The word, spoken.</summary>
    [NamesSound] public string SoundId = "";
}
