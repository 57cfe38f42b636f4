namespace Pelmora.Startup;

/// <summary>The name of the game: its letters drop in one after another, and then the season adds its things.</summary>
public sealed class TitleAnimation : Component
{
    private const float LetterSeconds = 0.1f;

    /// <summary>The letters stand below it in their order, and last the words that differ from language to language.</summary>
    public required Node Letters { get; set; }

    /// <summary>One for each season, by its name; only today's is shown.</summary>
    public IReadOnlyList<Node> Seasons { get; set; } = [];

    public void PlayLetters()
    {
        Letters.IsSwitchedOn = true;
        PlayAll(Letters);
    }

    public void PlaySeason(string name)
    {
        foreach (var season in Seasons)
        {
            season.IsSwitchedOn = season.Name == name;
            if (season.IsSwitchedOn)
                PlayAll(season);
        }
    }

    protected override void OnEnabled()
    {
        Letters.IsSwitchedOn = false;
        foreach (var season in Seasons)
            season.IsSwitchedOn = false;
    }

    protected override void OnCreated() => Listen(LocalizationService.LocaleChanged, PlayAgain);

    private void PlayAgain(object sender, LocaleChangedEventArgs news)
    {
        if (Letters.IsSwitchedOn)
            PlayLetters();
    }

    private void PlayAll(Node group)
    {
        for (var i = 0; i < group.Children.Count; i++)
            Appear(group.Children[i], i * LetterSeconds);
    }

    private void Appear(Node node, float delay)
    {
        node.LocalScale = Vector3.Zero;
        var set = Tween.CreateSet("TitleAnimation");
        set.AddTrack(0).AddScaleTo(node, new Vector3(1.1f), 0.15f, EaseType.EaseOutQuad);
        set.AddTrack(0).AddScaleTo(node, Vector3.One, 0.15f, EaseType.EaseInOutQuad);
        set.SetDelay(delay);
        set.Play();
    }
}
