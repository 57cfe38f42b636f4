/*
 * Runs the spray can: its colors, its brush, its hiss and the paint surface that the letters take
 * turns on. PrepareSpraying sizes the surface, SetupDrawing starts it for a word, and
 * StopDrawingWord closes it. For each letter TakeFreshPaint readies the surface and opens input,
 * CheckForDownInput marks what the finger passes, and SaveLetterImage hands the letter its copy
 * and closes input again. The letter's IsDrawing flag tells LateUpdate and CheckForDownInput
 * whether its paint is still live.
 */
using System.Globalization;

namespace Pelmora.Activities.Learning.Letters;

// The can in the hand. All letters share one paint surface, and each keeps a copy of it when it is done.
public sealed partial class LettersLocation
{
    private const string SprayBrush = "16";
    private const float SpraySpacing = 0.045f;

    private Color[] _colors = [];
    private RainbowBrush? _rainbowBrush;
    private LoopSwitch? _sprayLoop;
    private bool _promptDrawLetter;

    public float BrushSize { get; set; } = 260;
    public float RainbowBrushDisPerColor { get; set; } = 500;
    public required SurfaceManager SurfaceMgr { get; set; }
    public required ColoringSurface DrawSurface { get; set; }

    /// <summary>Shows the whole surface while a letter is sprayed: the wet mist that drifts far from the card.</summary>
    public required Sprite LettersDrawMesh { get; set; }

    public void SetBrushColor(Color color, bool isRainbow)
    {
        DrawSurface.SetBrushColor(color);
        SetRainbowBrush(isRainbow);
    }

    /// <summary>The surface takes a new, finer texture when the window grows.</summary>
    protected override void LateUpdate()
    {
        // The letter and the mist must show the same texture, so one comparison tells whether both
        // are out of date.
        if (CurrentDrawLetter is not { IsDrawing: true } letter || LettersDrawMesh.Picture?.Texture == DrawSurface.PaintTexture)
            return;
        LettersDrawMesh.Picture = Picture.Of(DrawSurface.PaintTexture);
        letter.SetTexture(DrawSurface.PaintTexture);
    }

    private void SetRainbowBrush(bool isOn)
    {
        if (isOn)
            _rainbowBrush?.Play();
        else
            _rainbowBrush?.Stop();
    }

    private void PrepareSpraying()
    {
        if (Managers.DataHub.GetData<ColorsData>() is { } data)
            _colors = [.. data.LettersColors.Select(index => data.Colors[int.Parse(index, CultureInfo.InvariantCulture)].ToColor())];
        // These multiply what is there, so a second call would shrink the surface again, from 0.9
        // to 0.81 of its width; the mist takes its size afterwards.
        SurfaceMgr.SurfaceBaseWidth *= EditLetterScale;
        SurfaceMgr.SurfaceBaseHeight *= EditLetterScale;
        LettersDrawMesh.Size = SurfaceMgr.Size;
        (_pullDownScale, _pullDownStartPos) = (PullDown.LocalScale.X, PullDown.LocalPosition);
    }

    private void SetupDrawing()
    {
        SurfaceMgr.Initialize();
        SurfaceMgr.AllowPinch(false);
        SurfaceMgr.EnableColoringSurface(exclusive: true);
        DrawSurface.HandleBrushChange(SprayBrush);
        DrawSurface.SetBrushSize(BrushSize);
        DrawSurface.SetBrushSpacing(SpraySpacing);
        // These cans have a hiss of their own.
        DrawSurface.CurrentBrushContext.Brush.SoundId = default;
        _rainbowBrush = new(this, DrawSurface, RainbowBrushDisPerColor);
        // One number past the last color means the rainbow: with 5 colors, 5 gives white and
        // isRainbow, and 0 to 4 give a plain color.
        var bottle = Chance.Range(0, _colors.Length + 1);
        _dialog.SelectBottle(bottle < _colors.Length ? _colors[bottle] : Color.White, isRainbow: bottle == _colors.Length);
        _promptDrawLetter = _rounds == 0 && Hints.IsDue(LettersOnboardingStep.DrawLetter);
        if (_promptDrawLetter)
            Hints.Start(LettersOnboardingStep.DrawLetter, 6, ShowDrawLetterHint);
    }

    private Texture TakeFreshPaint()
    {
        DrawSurface.RefreshColoringPage();
        SurfaceMgr.EnableInputs();
        LettersDrawMesh.Picture = Picture.Of(DrawSurface.PaintTexture);
        return DrawSurface.PaintTexture;
    }

    private void SaveLetterImage(LettersObject letter)
    {
        DrawSurface.FinishStroke();
        SurfaceMgr.DisableInputs();
        var paint = DrawSurface.PaintTexture;
        // The next letter is sprayed on the same surface, so this one needs pixels of its own,
        // taken after the stroke is finished.
        letter.SetTexture(Texture.FromPixels(paint.Width, paint.Height, paint.GetPixels()));
        // While this is set, LateUpdate would put the mist's picture back, so it goes off before
        // the picture is removed.
        letter.IsDrawing = false;
        LettersDrawMesh.Picture = null;
    }

    private void StopDrawingWord()
    {
        if (SurfaceMgr.IsReady)
            SurfaceMgr.CleanUp();
        SetRainbowBrush(false);
        ToggleSpraySFX(false);
    }

    private void CheckForDownInput()
    {
        if (CurrentState != LettersState.DrawWord)
            return;
        if (InputState.Current.Leading is not { } touch)
        {
            ToggleSpraySFX(false);
            return;
        }

        // Between letters there is nothing to mark, and the hiss is switched off even under a
        // finger.
        var letter = CurrentDrawLetter is { IsDrawing: true } ? CurrentDrawLetter : null;
        var point = EnvCamera.ScreenToWorld(new(touch.Position, 0));
        letter?.MarkAreaComplete(new(point.X, point.Y));
        ToggleSpraySFX(letter != null && DrawSurface.StrokeStarted && touch.IsDown);
        if (_promptDrawLetter)
            EndDrawLetterPrompt();
    }

    private void EndDrawLetterPrompt()
    {
        // NextDrawLetter comes here as well, so the step counts as done even if no touch was seen
        // first.
        _promptDrawLetter = false;
        CompleteStep(LettersOnboardingStep.DrawLetter);
    }

    private void OnDown(Vector2 position)
    {
        if (CurrentDrawLetter == null)
            return;
        Managers.OnboardingManager.Stop();
        Managers.SoundManager.PlaySound("Letters_Spray_PaintPress");
        ToggleSpraySFX(true);
    }

    private void OnUp(Vector2 position)
    {
        if (CurrentDrawLetter == null)
            return;
        Managers.SoundManager.PlaySound("Letters_Spray_PaintRelease");
        ToggleSpraySFX(false);
    }

    /// <summary>
    /// The loop is made on first use and then kept.
    /// </summary>
    private void ToggleSpraySFX(bool isOn) => (_sprayLoop ??= new(this, "Letters_Spray_PaintLoop")).Toggle(isOn);
}
