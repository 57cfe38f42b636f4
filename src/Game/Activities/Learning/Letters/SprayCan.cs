/*
 * Drives the shared paint surface while letters are sprayed. PrepareSpraying loads the colours and
 * sizes the surface, and SetupDrawing, which picks among those colours, then readies surface,
 * brush and a random first can. For a letter, TakeFreshPaint hands out the live texture and
 * SaveLetterImage later swaps it for a copy, until StopDrawingWord ends the work. Meanwhile
 * CheckForDownInput reports the touched point to the letter and keeps the spray loop in step with
 * the stroke.
 */
using LettersOnboardingStep = Pelmora.Activities.Learning.Letters.LettersLocation.LettersOnboardingStep;
using LettersState = Pelmora.Activities.Learning.Letters.LettersLocation.LettersState;
using System.Globalization;

namespace Pelmora.Activities.Learning.Letters;

/// <summary>The can in the hand. All letters share one paint surface, and each keeps a copy of it when it is done.</summary>
public sealed class SprayCan(LettersLocation game)
{
    private const string SprayBrush = "16";
    private const float SpraySpacing = 0.045f;

    private Color[] _colors = [];
    private RainbowBrush? _rainbowBrush;
    private LoopSwitch? _sprayLoop;
    /// <summary>
    /// True while the first-round hint to draw is pending; the first touch seen by
    /// CheckForDownInput clears it.
    /// </summary>
    private bool _promptDrawLetter;

    public IReadOnlyList<Color> Colors => _colors;

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>
    /// The plain colour is set first, because a rainbow that starts now replaces it with its own
    /// first colour. For a plain can the rainbow is stopped, or it would paint over the choice at
    /// the end of the next frame.
    /// </summary>
    public void SetBrushColor(Color color, bool isRainbow)
    {
        game.DrawSurface.SetBrushColor(color);
        SetRainbowBrush(isRainbow);
    }

    public void PrepareSpraying()
    {
        // The data lists indices into the common colours. Without data the list stays empty, and
        // the rainbow is the one choice left.
        if (Managers.DataHub.GetData<ColorsData>() is { Colors: var colors } data)
            _colors = [.. data.LettersColors.Select(index => colors[int.Parse(index, CultureInfo.InvariantCulture)].ToColor())];
        // Both sides are multiplied in place, so a second call would scale them once more. The
        // mesh takes its size afterwards, from the scaled surface.
        game.SurfaceMgr.SurfaceBaseWidth *= game.EditLetterScale;
        game.SurfaceMgr.SurfaceBaseHeight *= game.EditLetterScale;
        game.LettersDrawMesh.Size = game.SurfaceMgr.Size;
    }

    public void SetupDrawing(Action showHint)
    {
        game.SurfaceMgr.Initialize();
        game.SurfaceMgr.AllowPinch(false);
        game.SurfaceMgr.EnableColoringSurface(exclusive: true);
        game.DrawSurface.HandleBrushChange(SprayBrush);
        game.DrawSurface.SetBrushSize(game.BrushSize);
        game.DrawSurface.SetBrushSpacing(SpraySpacing);
        // These cans have a hiss of their own.
        game.DrawSurface.CurrentBrushContext.Brush.SoundId = default;
        // It has to exist before a can is selected, since SetRainbowBrush passes over a missing
        // brush without a word.
        _rainbowBrush = new(game, game.DrawSurface, game.RainbowBrushDisPerColor);
        // With five colours, 0 to 4 mean a colour and 5 means the rainbow can.
        var bottle = Chance.Range(0, _colors.Length + 1);
        game.Dialog.SelectBottle(bottle < _colors.Length ? _colors[bottle] : Color.White, isRainbow: bottle == _colors.Length);
        _promptDrawLetter = game.IsFirstRound && game.Hints.IsDue(LettersOnboardingStep.DrawLetter);
        if (_promptDrawLetter)
            game.Hints.Start(LettersOnboardingStep.DrawLetter, 6, showHint);
    }

    /// <summary>The surface takes a new, finer texture when the window grows.</summary>
    public void ShowNewTexture()
    {
        if (game.CurrentDrawLetter is not { IsDrawing: true } letter)
            return;
        var paint = game.DrawSurface.PaintTexture;
        // The mesh still showing the same texture means nothing has grown. Otherwise mesh and
        // letter both move to the new one, or one of them would keep showing the old paint.
        if (game.LettersDrawMesh.Picture?.Texture == paint)
            return;
        game.LettersDrawMesh.Picture = Picture.Of(paint);
        letter.SetTexture(paint);
    }

    /// <summary>
    /// The texture is read after the refresh, and mesh and caller get the same live one, so strokes
    /// show in both.
    /// </summary>
    public Texture TakeFreshPaint()
    {
        game.DrawSurface.RefreshColoringPage();
        game.SurfaceMgr.EnableInputs();
        game.LettersDrawMesh.Picture = Picture.Of(game.DrawSurface.PaintTexture);
        return game.DrawSurface.PaintTexture;
    }

    /// <summary>
    /// The stroke is finished before the pixels are read, so that its end is in the copy. The
    /// letter needs a copy because the next one paints on the same surface. With IsDrawing off,
    /// CheckForDownInput and ShowNewTexture leave this letter alone.
    /// </summary>
    public void SaveLetterImage(LettersObject letter)
    {
        game.DrawSurface.FinishStroke();
        game.SurfaceMgr.DisableInputs();
        var paint = game.DrawSurface.PaintTexture;
        letter.SetTexture(Texture.FromPixels(paint.Width, paint.Height, paint.GetPixels()));
        letter.IsDrawing = false;
        game.LettersDrawMesh.Picture = null;
    }

    /// <summary>
    /// A surface that never got ready is not cleaned up, but rainbow and loop are stopped in either
    /// case.
    /// </summary>
    public void StopDrawingWord()
    {
        if (game.SurfaceMgr.IsReady)
            game.SurfaceMgr.CleanUp();
        SetRainbowBrush(false);
        ToggleSpraySFX(false);
    }

    public void CheckForDownInput()
    {
        if (game.CurrentState != LettersState.DrawWord)
            return;
        if (InputState.Current.Leading is not { } touch)
        {
            ToggleSpraySFX(false);
            return;
        }

        var letter = game.CurrentDrawLetter is { IsDrawing: true } ? game.CurrentDrawLetter : null;
        var point = game.EnvCamera.ScreenToWorld(new(touch.Position, 0));
        letter?.MarkAreaComplete(new(point.X, point.Y));
        // The loop needs a letter in work, a stroke that has begun and a finger that is down. This
        // also corrects OnDown, which starts the loop before any stroke is known.
        ToggleSpraySFX(letter != null && game.DrawSurface.StrokeStarted && touch.IsDown);
        if (_promptDrawLetter)
            EndDrawLetterPrompt();
    }

    public void EndDrawLetterPrompt()
    {
        _promptDrawLetter = false;
        game.CompleteStep(LettersOnboardingStep.DrawLetter);
    }

    public void OnDown(Vector2 position)
    {
        if (game.CurrentDrawLetter == null)
            return;
        Managers.OnboardingManager.Stop();
        Managers.SoundManager.PlaySound("Letters_Spray_PaintPress");
        ToggleSpraySFX(true);
    }

    public void OnUp(Vector2 position)
    {
        if (game.CurrentDrawLetter == null)
            return;
        Managers.SoundManager.PlaySound("Letters_Spray_PaintRelease");
        ToggleSpraySFX(false);
    }

    private void SetRainbowBrush(bool isOn)
    {
        if (isOn)
            _rainbowBrush?.Play();
        else
            _rainbowBrush?.Stop();
    }

    /// <summary>
    /// The loop is made on first use and then kept.
    /// </summary>
    private void ToggleSpraySFX(bool isOn) => (_sprayLoop ??= new(game, "Letters_Spray_PaintLoop")).Toggle(isOn);
}
