using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>Knows how far down the slide the runner has come. All sections lie below its node.</summary>
public sealed class RainbowRushSlide : Component
{
    private const string IntroKey = "rainbow_rush_intro";
    private const string MoveKey = "rainbow_rush_move_tutorial";

    private Camera _camera = null!;
    private RainbowRushCharacter _character = null!;
    private RainbowRushSimpleColorName _color;

    /// <summary>Along the section that the runner is on.</summary>
    private float _characterPosition;

    public required RainbowRushSlideBuilder Builder { get; set; }

    public void Initialize(RainbowRushDifficultyController difficulty, RainbowRushCharacter character,
        Camera camera, RainbowRushTheme theme)
    {
        (_camera, _character) = (camera, character);
        Builder.Initialize(difficulty, Node, theme);
    }

    /// <summary>Lays a new track: what has to be told today, and the beginning.</summary>
    public void Reset()
    {
        Builder.Reset();
        _characterPosition = 0;
        if (SaveUtil.Times.DataSet.GetCount(IntroKey) <= 5 && SaveUtil.Times.DataSet.HasBeenDay(IntroKey))
            Builder.GenerateSlide(RainbowRushSectionSetID.Intro, _color, _camera);
        if (SaveUtil.Times.DataSet.GetCount(MoveKey) <= 3 && SaveUtil.Times.DataSet.HasBeenDay(MoveKey))
            Builder.GenerateSlide(RainbowRushSectionSetID.MoveTutorial, _color, _camera);
        Builder.GenerateSlide(RainbowRushSectionSetID.Start, _color, _camera);
    }

    public void SetColor(RainbowRushSimpleColorName color)
    {
        _color = color;
        Builder.SetColor(color);
    }

    /// <summary>Goes on for one frame, and over at most one joint.</summary>
    public Vector3 GetNextPosition(float speed)
    {
        _characterPosition += Clock.DeltaSeconds * speed;
        if (Builder.CurrentSection is { } section && _characterPosition > section.Length)
        {
            _characterPosition -= section.Length;
            Builder.MoveToNextSection(_character.Position, _camera);
        }

        // A long frame may reach over a whole short section, and there is nothing beyond its end.
        return Builder.CurrentSection is { } current
            ? current.GetPosition(MathF.Min(_characterPosition, current.Length * 0.9999f), _character.Position)
            : Vector3.Zero;
    }
}
