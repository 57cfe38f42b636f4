/*
 * Shows the result of a run and starts the next one. Setup compares the score with the stored
 * best, keeps it if higher, puts the rider's picture up and lets Climb move the marks along the
 * path. Close undoes all this and sends the location through Setup and StartActivity. The rider is
 * a spawned preview that this screen owns, so it is removed before a new one, on closing and when
 * the screen is destroyed.
 */
using Pelmora.Activities.Arcade.RainbowRush.Track;
using Pelmora.Engine.Texts;
using Pelmora.Pets.Picker;

namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>Two marks on a rainbow: how far this run has come, and the best one.</summary>
public sealed class RainbowRushScoreScreen : Component
{
    private const string ScoreKey = "rainbow_rush_score";
    private const string Tag = "score";
    private const float MusicFadeSeconds = 0.1f;

    /// <summary>Short runs would hardly leave the foot of the rainbow.</summary>
    private const float ShortRun = 0.4f;

    private PetSelectionPetPreview? _rider;

    public required Text CurrentScore { get; set; }
    public required Text HighScore { get; set; }
    public required Node CurrentScoreObject { get; set; }
    public required Node HighScoreObject { get; set; }
    public required Node CurrentScoreCrown { get; set; }
    public required Node HighScoreCrown { get; set; }
    public required RainbowRushLocation Location { get; set; }
    public required Node Confetti { get; set; }
    public required Node PlayButton { get; set; }

    /// <summary>Where the marks stand.</summary>
    public required BezierTrack Path { get; set; }

    /// <summary>The pet that has ridden stands on the mark of this run.</summary>
    public required TextureImage Rider { get; set; }
    public required Template RiderTemplate { get; set; }

    /// <summary>Reaches the end of the path as long as nobody was better.</summary>
    public int MaxScoreComparer { get; set; } = 100;

    public void Setup(int score)
    {
        PlayButton.LocalScale = Vector3.Zero;
        // Read before KeepIfBest, which may overwrite it. Afterwards the old best would be lost,
        // and Climb could no longer tell that it was beaten.
        var best = SaveUtil.Scores.DataSet.GetIntScore(ScoreKey);
        var isBest = KeepIfBest(score);
        Managers.MusicManager.PlayMusic(MusicId.Music_Coloring, MusicFadeSeconds);
        (CurrentScore.Content, HighScore.Content) = ($"{score}", $"{best}");
        // A best of 0 means there is nothing to compare with, so its mark stays hidden.
        HighScoreObject.IsSwitchedOn = best != 0;
        Managers.SoundManager.PlaySound(
            isBest ? "RainbowRushGreatJob" : Chance.Value > 0.66f ? "RainbowRushColorific"
            : Chance.Value > 0.5f ? "RainbowRushGreatRun" : "RainbowRushNiceRide");
        Node.IsSwitchedOn = true;
        ShowRider(isBest);
        Managers.SoundManager.PlaySound("DanceOff_Meter");
        Climb(score, best);
    }

    /// <summary>Also for a child who leaves in the middle of its best run.</summary>
    public static bool KeepIfBest(int score)
    {
        // A score equal to the best is not a new one: 50 against 50 saves nothing and returns
        // false.
        if (score <= SaveUtil.Scores.DataSet.GetIntScore(ScoreKey))
            return false;
        SaveUtil.Scores.DataSet.SetIntScore(ScoreKey, score);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Scores, force: true);
        return true;
    }

    /// <summary>Begins the next run.</summary>
    public void Close()
    {
        Confetti.IsSwitchedOn = false;
        // A climb still running would go on moving the marks and could hand over the crown after
        // the reset below.
        Tween.Kill(Tag);
        Node.IsSwitchedOn = false;
        RemoveRider();
        // Climb only ever gives the crown to the current run, so it has to go back to the best one
        // here.
        ShowCrown(isCurrent: false);
        Managers.MusicManager.PlayMusic(MusicId.Music_RainbowRush, MusicFadeSeconds);
        Location.Setup();
        Location.StartActivity();
    }

    public void TickleRider()
    {
        if (_rider == null)
            return;
        _rider.PlayPetAnimation(AnimNames.PET_React);
        Managers.SoundManager.PlaySound("Pet_Tickled");
    }

    protected override void OnDestroyed() => RemoveRider();

    private void ShowRider(bool isBest)
    {
        RemoveRider();
        if (Location.Character.Rider is not { } pet)
            return;
        _rider = RiderTemplate.Spawn<PetSelectionPetPreview>(null);
        _rider.SetPet(pet, 0, isAlone: true);
        if (_rider.Node.FindInChildren<PetBase>() is { } body)
        {
            // Paint uses the runner's present colour, so the helmet here matches the one at the
            // end of the run.
            RainbowRushCharacter.PutOnSuit(body, Location.Character.Paint);
            // The small studio's camera sees no other layer.
            body.Node.SetLayerOfAll(body.Node.Layer);
        }

        _rider.PlayPetAnimation(isBest ? AnimNames.PET_Happy : AnimNames.PET_WaveHello);
        (Rider.Texture, Rider.Enabled) = (_rider.RenderTexture, true);
    }

    private void RemoveRider()
    {
        // There may be no rider yet, as on the first showing. The picture is cleared as well,
        // since its texture came from the preview.
        if (_rider.Exists())
            _rider.Node.Destroy();
        (_rider, Rider.Texture, Rider.Enabled) = (null, null, false);
    }

    private void Climb(int score, int best)
    {
        // Being a float, it keeps the shares below from being cut to whole numbers, and as the
        // largest of the three it keeps them at 1 or less.
        float max = Math.Max(MaxScoreComparer, Math.Max(best, score));
        var (scoreShare, bestShare) = (score / max, best / max);
        // With 20 and 30 out of 100 the shares grow from 0.2 and 0.3 to 0.3 and 0.45. Both grow
        // alike, so their order holds, and neither can pass 0.6.
        if (scoreShare < ShortRun && bestShare < ShortRun)
            (scoreShare, bestShare) = (scoreShare * 1.5f, bestShare * 1.5f);
        // The marks use only the path beyond its first 0.3, and stop 1 short of the end. On a
        // length of 100 that leaves 30 to 99.
        var cut = 0.3f * Path.TotalLength;
        var rest = Path.TotalLength - cut - 1;

        var climb = Tween.CreateSet(Tag);
        var track = climb.AddTrack(0);
        track.AddStepFunction(progress =>
        {
            // Starts at 0.7 of its share, not at the foot: a share of 0.5 on that length goes from
            // about 54 to 64.5.
            CurrentScoreObject.Position = Path.GetPosition(cut + (0.7f + 0.3f * progress) * scoreShare * rest);
            HighScoreObject.Position = Path.GetPosition(cut + bestShare * rest);
            // Measured from the start of the path, not from where the mark is drawn. With shares
            // of 1 and 0.5 on a length of 100, 99 times progress passes 64.5 at about 0.65. An
            // equal score never takes the crown.
            if ((cut + rest * scoreShare) * progress > cut + rest * bestShare)
                ShowCrown(isCurrent: true);
        }, 2 + 3 * scoreShare, EaseType.EaseInOutQuad, () =>
        {
            // Here best is still the one from before this run, so a new record passes although it
            // is already stored.
            if (score <= best)
                return;
            Managers.SoundManager.PlaySound("DanceOff_NewHighScore");
            Confetti.IsSwitchedOn = true;
        });
        track.AddScaleTo(PlayButton, 1, 0.3f, EaseType.EaseOutBounce);
        climb.Play();
    }

    private void ShowCrown(bool isCurrent) =>
        (CurrentScoreCrown.IsSwitchedOn, HighScoreCrown.IsSwitchedOn) = (isCurrent, !isCurrent);
}
