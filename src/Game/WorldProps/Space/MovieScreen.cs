/*
 * Plays sprite-sheet films on one material of a model. A touch starts the current film through
 * PlayMovie, which goes on to the interlude when its loops are done; Show writes sheet and cells
 * to the material for both. Play keeps one showing at a time, so a touch in the middle of a film
 * cuts it short.
 */
namespace Pelmora.WorldProps.Space;

/// <summary>Shows the next of its films at each touch, and an interlude in between.</summary>
public sealed class MovieScreen : Touchable
{
    private const float UsualFrameSeconds = 0.0835f;

    private int _currentMovie;
    private FrameTask? _playing;

    /// <summary>Which material of the model on its node is the screen.</summary>
    public int ScreenMaterialIndex { get; set; }
    public required MovieSequence Interlude { get; set; }
    public required IReadOnlyList<MovieSequence> Movies { get; set; }

    private Material Material => field ??= Node.Get<Drawable>().OwnMaterials()[ScreenMaterialIndex];

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        StartMovie();
    }

    public void StartInterlude(MovieSequence movie) => Play(PlayInterlude(movie));

    public void StartMovie()
    {
        Play(PlayMovie(Movies[_currentMovie]));
        // The film above was already picked, so moving on affects the next touch; after the last
        // comes the first.
        _currentMovie = (_currentMovie + 1) % Movies.Count;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _currentMovie = Chance.Range(0, Movies.Count);
        StartInterlude(Interlude);
    }

    private void Play(IEnumerator<Step> showing)
    {
        _playing?.Stop();
        _playing = Run(showing);
    }

    private IEnumerator<Step> PlayMovie(MovieSequence movie)
    {
        // Loops of 0 or less still give one showing.
        yield return Step.Through(Show(movie, Math.Max(movie.Loops, 1)));
        yield return Step.Through(PlayInterlude(Interlude));
    }

    /// <summary>One without frames is a still picture.</summary>
    private IEnumerator<Step> PlayInterlude(MovieSequence movie) => Show(movie, movie.Frames.Count == 0 ? 0 : int.MaxValue);

    private IEnumerator<Step> Show(MovieSequence movie, int times)
    {
        Material.Set("_MainTex", movie.Texture);
        Material.Set("_ImageCountHorizontal", movie.FrameCountHorizontal);
        Material.Set("_ImageCountVertical", movie.FrameCountVertical);
        // With no frames the inner loop would not yield, and int.MaxValue rounds of it would hold
        // up the game; so a still picture comes with 0 times.
        for (var shown = 0; shown < times; shown++)
        {
            for (var i = 0; i < movie.Frames.Count; i++)
            {
                var frame = movie.Frames[i];
                Material.Set("_Frame", frame.X);
                yield return Step.Seconds(frame.Y > 0 ? frame.Y : UsualFrameSeconds);
            }
        }
    }
}
