namespace Pelmora.Content.DataFiles;

/// <summary>What stands on the pages for grown-ups.</summary>
public sealed class ParentPageData : DataFile;
