namespace Pelmora.Engagement.Ratings;

/// <summary>The page that can lead a grown-up who is not happy to the form for letters.</summary>
public interface IParentPage
{
    void SelectTopic(string topic);
}

/// <summary>What the dialog that asks for stars offers to those who show it.</summary>
public interface IRatingFilter
{
    /// <summary>Tells it before it enters who has shown it; either may be missing.</summary>
    void SetRatingModule(IParentPage? page, DialogModule? module);
}
