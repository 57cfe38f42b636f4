namespace Pelmora.Content.DataFiles;

/// <summary>What stands on the pages for grown-ups.</summary>
[DataAsset(nameof(ParentPageData), Batch = DataBatch.OnRequest)]
public sealed class ParentPageData : DataFile;
