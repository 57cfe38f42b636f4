namespace Pelmora.Content.DataFiles;

/// <summary>
/// Which pack of words or sums is played when. Of two events at the same time, the later one in the list counts.
/// </summary>
public sealed class LettersScheduleData : DataFile
{
    [NamesEntry<LettersData>(nameof(LettersData.Words))] public string DefaultWordPackId = "";
    [NamesEntry<LettersData>(nameof(LettersData.Equations))] public string DefaultEquationPackId = "";
    [NamesEntry<LettersData>(nameof(LettersData.Words), In = nameof(LettersScheduleEvent.WordPackId))]
    public List<LettersScheduleEvent> WordEvents = [];
    [NamesEntry<LettersData>(nameof(LettersData.Equations), In = nameof(LettersScheduleEvent.WordPackId))]
    public List<LettersScheduleEvent> EquationEvents = [];
}

public sealed class LettersScheduleEvent : BaseData
{
    public int StartYear;
    public int StartMonth;
    public int StartDay;
    public int EndYear;
    public int EndMonth;
    public int EndDay;
    public string WordPackId = "";
}
