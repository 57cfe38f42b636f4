/*
 * Shows how many pizzas in a row were right, against the stored record. DisplayStreak reads the
 * old record, saves a higher one and lays out the best pile, then PileUp drops the present boxes
 * one by one in a tween set. The rest hangs on that set: crowns and marker follow the last box,
 * Praise shows the continue button, and the way back returns at the end. The old record is passed
 * along as best, since the stored one may already equal the score.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The end of a row of right pizzas: a pile of boxes, one for each, beside the highest pile so far.</summary>
public sealed class CosmicPizzaStreak : Component
{
    public const string ScoreKey = "cosmic_pizza_score";

    private const string Tag = "results";
    private const int PraisedStreak = 2;

    /// <summary>Higher piles shrink, both alike.</summary>
    private const int BoxesInView = 8;

    /// <summary>A pile higher than this share of the screen would carry its marker out of sight.</summary>
    private const float HighestMark = 0.9f;

    private static readonly Vector3 Beside = new(-3, 0, 0);
    private static readonly Vector3 Above = new(0, 5, 0);

    private List<SoundId> _unusedSoundIds = ["CosmicPizza_Box_Piling_1", "CosmicPizza_Box_Piling_2", "CosmicPizza_Box_Piling_3"];
    private List<SoundId> _usedSoundIds = [];

    public required CosmicPizzaLocation Location { get; set; }

    /// <summary>Each stands on its plate.</summary>
    public IReadOnlyList<Node> Piles { get; set; } = [];

    // The piles from the bottom up. The last one of the best pile is its top.
    public IReadOnlyList<Sprite> HighScoreBoxes { get; set; } = [];
    public IReadOnlyList<Sprite> CurrentScoreBoxes { get; set; } = [];

    /// <summary>The top of the present pile.</summary>
    public required Sprite FinalCurrentScoreBox { get; set; }
    public required Node CurrentScoreMarker { get; set; }
    public required Node CurrentScoreCrown { get; set; }
    public required SpaceText CurrentScoreText { get; set; }
    public required Node HighScorePlate { get; set; }
    public required Node HighScoreMarker { get; set; }
    public required Node HighScoreCrown { get; set; }
    public required SpaceText HighScoreText { get; set; }
    public required Node ContinueButton { get; set; }
    public required Particles HighScoreParticles { get; set; }
    public required Particles HighScoreMarkerParticles { get; set; }

    public void DisplayStreak(int score)
    {
        foreach (var box in HighScoreBoxes.Concat(CurrentScoreBoxes))
            box.Node.IsSwitchedOn = false;
        // Read before KeepBest overwrites it: afterwards score > best could never hold, and Praise
        // would miss every record.
        var best = SaveUtil.Scores.DataSet.GetIntScore(ScoreKey);
        if (best > 0)
            HighScoreText.Content = $"{best}";
        CurrentScoreText.Content = $"{score}";
        KeepBest(score);

        // Up to 8 boxes keep their full size; 12 give 8 / 12, about 0.67, if the list holds that
        // many. Math.Clamp throws when CurrentScoreBoxes has fewer than 8.
        foreach (var pile in Piles)
            pile.LocalScale = new(BoxesInView / (float)Math.Clamp(Math.Max(score, best), BoxesInView, CurrentScoreBoxes.Count));
        FinalCurrentScoreBox.Node.IsSwitchedOn = HighScoreMarkerParticles.Node.IsSwitchedOn = false;
        HighScoreCrown.IsSwitchedOn = CurrentScoreCrown.IsSwitchedOn = false;
        HighScorePlate.IsSwitchedOn = HighScoreMarker.IsSwitchedOn = best > 0;
        CurrentScoreMarker.IsSwitchedOn = true;
        CurrentScoreMarker.LocalScale = Vector3.Zero;
        CurrentScoreMarker.Position = CurrentScoreBoxes[0].Node.Position + Beside;
        ShowBestPile(best);
        PileUp(score, best);
    }

    /// <summary>
    /// Only a score above the stored one is written and saved; an equal one leaves the record
    /// alone.
    /// </summary>
    public static void KeepBest(int score)
    {
        var scores = SaveUtil.Scores.DataSet;
        if (score <= scores.GetIntScore(ScoreKey))
            return;
        scores.SetIntScore(ScoreKey, score);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Scores, force: true);
    }

    /// <summary>Where the marker of a pile belongs.</summary>
    public Vector3 GetPositionOfHighestVisibleBox(IReadOnlyList<Sprite> pile)
    {
        // Lower than any real box, so the first active one replaces it. A pile without active
        // boxes returns this value, which is why the callers treat an empty pile themselves.
        var highest = new Vector3(0, float.MinValue, 0);
        for (var i = 0; i < pile.Count; i++)
        {
            var place = pile[i].Node.Position;
            if (!pile[i].Node.IsActive || place.Y <= highest.Y)
                continue;
            // Past the mark, the place of the entry two before is taken: 7 for 9, and never less
            // than 0.
            if (Location.EnvCamera.WorldToViewport(place).Y >= HighestMark)
                return pile[Math.Max(i - 2, 0)].Node.Position;
            highest = place;
        }

        return highest;
    }

    /// <summary>All of them are heard before one comes again.</summary>
    public void PlayBoxPilingSoundEffect()
    {
        // After three sounds the used list becomes the stock and the empty one collects again. The
        // last sound of a round can also open the next.
        if (_unusedSoundIds.Count == 0)
            (_unusedSoundIds, _usedSoundIds) = (_usedSoundIds, _unusedSoundIds);
        var sound = Chance.Pick(_unusedSoundIds);
        _unusedSoundIds.Remove(sound);
        _usedSoundIds.Add(sound);
        Managers.SoundManager.PlaySound(sound);
    }

    private void ShowBestPile(int best)
    {
        // A best of 5 lights entries 0 to 3 and moves the last entry to the fifth place as the
        // top. A best beyond the length of the list is cut to it, while the text still tells the
        // full number.
        var height = Math.Min(best, HighScoreBoxes.Count);
        for (var i = 0; i < height - 1; i++)
            HighScoreBoxes[i].Node.IsSwitchedOn = true;
        if (height > 0)
        {
            HighScoreBoxes[^1].Node.IsSwitchedOn = true;
            HighScoreBoxes[^1].Node.Position = PlaceOfBest(height - 1);
        }

        HighScoreMarker.Position =
            Beside + (best > 0 ? GetPositionOfHighestVisibleBox(HighScoreBoxes) : HighScoreBoxes[0].Node.Position);
    }

    /// <summary>The last box has been moved about, so its place is reckoned from the first two.</summary>
    private Vector3 PlaceOfBest(int index) =>
        HighScoreBoxes[0].Node.Position + (HighScoreBoxes[1].Node.Position - HighScoreBoxes[0].Node.Position) * index;

    private void PileUp(int score, int best)
    {
        // Children count the boxes: the top one is the last of them, and not one more.
        var pile = CurrentScoreBoxes.Take(score).ToList();
        // The list is a copy, so swapping its last entry leaves CurrentScoreBoxes alone. The final
        // box takes the parent of the one it replaces, because Drop lets a box land at the zero
        // point of its parent. With a score of 0 nothing drops, and the marker still comes.
        if (pile.Count > 0)
        {
            FinalCurrentScoreBox.Node.SetParent(pile[^1].Node.Parent, keepWorldPlace: false);
            FinalCurrentScoreBox.Node.LocalScale = Vector3.One;
            pile[^1] = FinalCurrentScoreBox;
        }

        var set = Tween.CreateSet(Tag);
        set.SetDelay(0.5f);
        // The squashes start one box late, so that each begins when its box has landed.
        set.AddTrack(2).AddWait(0.25f);
        foreach (var box in pile)
            Drop(set, box);

        var track = set.AddTrack(0);
        track.AddWait(0.25f, () =>
        {
            // A tie above 0 crowns both piles.
            HighScoreCrown.IsSwitchedOn = best >= score;
            CurrentScoreCrown.IsSwitchedOn = score > 0 && score >= best;
            RevealMarker(pile);
        });
        track.AddScaleTo(CurrentScoreMarker, new Vector3(1.15f, 1, 1), 0.2f, EaseType.EaseOutQuad);
        track.AddScaleTo(CurrentScoreMarker, new Vector3(0.95f, 1.05f, 1), 0.15f, EaseType.EaseInOutQuad);
        track.AddScaleTo(CurrentScoreMarker, Vector3.One, 0.15f, EaseType.EaseInQuad, () => Praise(score, best));
        track.AddWait(0.5f, () => Location.HidesWayBack = false);
        set.Play();
    }

    /// <summary>
    /// Each box fills 0.25 s on every track, which keeps them in step however high the pile: the
    /// fall takes 0.25, the fade 0.0625 + 0.1875, the squash 0.08 + 0.1 + 0.06 + 0.01. Whoever
    /// changes one time has to balance the others.
    /// </summary>
    private void Drop(KivTween.Set set, Sprite box)
    {
        box.Node.IsSwitchedOn = true;
        box.Color = Color.White.WithAlpha(0);
        box.Node.LocalPosition = Above;
        set.AddTrack(0).AddLocalMoveTo(box.Node, Vector3.Zero, 0.25f, EaseType.Linear, PlayBoxPilingSoundEffect);
        set.AddTrack(1).AddSpriteFadeTo(box, 1, 0.0625f, EaseType.EaseInOutCubic);
        set.AddTrack(1).AddWait(0.1875f);
        set.AddTrack(2).AddScaleTo(box.Node, new Vector3(1.1f, 0.9f, 1), 0.08f, EaseType.EaseOutCubic);
        set.AddTrack(2).AddScaleTo(box.Node, new Vector3(0.9f, 1.05f, 1), 0.1f, EaseType.EaseOutCubic);
        set.AddTrack(2).AddScaleTo(box.Node, Vector3.One, 0.06f, EaseType.EaseOutCubic);
        set.AddTrack(2).AddWait(0.01f);
    }

    private void RevealMarker(List<Sprite> pile)
    {
        // Measured only now, since before the drops these boxes were switched off or in the air.
        var top = pile.Count == 0 ? CurrentScoreBoxes[0].Node.Position : GetPositionOfHighestVisibleBox(pile);
        var reveal = Tween.CreateSet("reveal");
        reveal.AddTrack(0).AddScaleTo(CurrentScoreMarker, 1, 0.1f, EaseType.EaseOutQuad);
        reveal.AddTrack(0).AddMoveTo(CurrentScoreMarker, top + Beside, 0.2f, EaseType.EaseInOutQuad);
        reveal.Play();
    }

    private void Praise(int score, int best)
    {
        // A tie is no record: 5 against 5 gets the lesser praise, 2 against 5 none, and 1 against
        // 0 is a new record.
        if (score > best)
        {
            HighScoreParticles.Play();
            HighScoreMarkerParticles.Node.IsSwitchedOn = true;
            HighScoreMarkerParticles.Play();
            Location.PlaySound("CosmicPizza_New_Record");
        }
        else if (score > PraisedStreak)
        {
            Location.PlaySound("CosmicPizza_Pizza_Pro");
        }

        ContinueButton.IsSwitchedOn = true;
    }
}
