namespace Pelmora.Frame.Startup;

/// <summary>The name of the game: its letters drop in one after another, and then the season adds its things.</summary>
public sealed class TitleAnimation : Component
{
    private const float LetterSeconds = 0.1f;

    public IReadOnlyList<Node> Letters { get; set; } = [];

    /// <summary>One for each season, by its name; only today's is shown.</summary>
    public IReadOnlyList<Node> Seasons { get; set; } = [];

    public void PlayLetters()
    {
        for (var i = 0; i < Letters.Count; i++)
            Appear(Letters[i], i * LetterSeconds);
    }

    public void PlaySeason(string name)
    {
        foreach (var season in Seasons)
        {
            season.IsSwitchedOn = season.Name == name;
            for (var i = 0; season.IsSwitchedOn && i < season.Children.Count; i++)
                Appear(season.Children[i], i * LetterSeconds);
        }
    }

    protected override void OnEnabled()
    {
        foreach (var letter in Letters)
            letter.IsSwitchedOn = false;
        foreach (var season in Seasons)
            season.IsSwitchedOn = false;
    }

    private static void Appear(Node node, float delay)
    {
        node.IsSwitchedOn = true;
        var size = node.LocalScale;
        node.LocalScale = Vector3.Zero;
        var set = KivTween.CreateSet("TitleAnimation");
        set.AddTrack(0).AddScaleTo(node, size * 1.1f, 0.15f, EaseType.EaseOutQuad);
        set.AddTrack(0).AddScaleTo(node, size, 0.15f, EaseType.EaseInOutQuad);
        set.SetDelay(delay);
        set.Play();
    }
}
