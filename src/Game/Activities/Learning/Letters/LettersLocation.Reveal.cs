/*
 * Plays the finished word as a timed show and then moves on. RevealDrawing is the script:
 * ShowWholeWord zooms until the cards fit, the sprayed letters are revealed in turn,
 * CloseUpLetters draws them together, and the reward and the saved page follow. With a target word
 * the game then leaves; otherwise MakeWayForNextRound lifts the wall while the next word is
 * already being set up. The waits are built from the times of the moves, so a change of one time
 * shifts both.
 */
namespace Pelmora.Activities.Learning.Letters;

// The end of a round: the cards fall, the letters close up into a word, and the wall makes way for the next one.
public sealed partial class LettersLocation
{
    public float RevealWordCenterTime { get; set; } = 2;
    public EaseType RevealWordCenterEase { get; set; } = EaseType.EaseInOutQuad;
    public float RevealWordKerningTime { get; set; } = 2;
    public EaseType RevealWordKerningEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>Between two letters of the finished word.</summary>
    public float RevealWordSpacing { get; set; } = 100;
    public required Sprite DoodlesReveal { get; set; }
    public required Template ConfettiFX { get; set; }

    private IEnumerator<Step> RevealDrawing()
    {
        Managers.SoundManager.PlaySound("Letters_Spray_CompleteSequence");
        _voice.SoundOut(CurrentWord, _currentWordClip);
        _dialog.DrawBlockers.IsSwitchedOn = false;
        _dialog.ShowHideBottles(false);
        _dialog.ToggleNextButton(false);
        ShowWholeWord();
        yield return Step.Seconds(RevealWordCenterTime + 0.5f);
        foreach (var (index, letter) in _drawLetters.FindAll(letter => letter.DoColor).Index())
        {
            letter.RevealLetter();
            yield return Step.Seconds(0.1f * index);
        }

        CloseUpLetters();
        ShowDoodles();
        yield return Step.Seconds(RevealWordKerningTime);
        SpawnEffect(ConfettiFX, Vector3.Zero);
        Managers.SoundManager.PlaySound("Letters_Spray_CompleteConfetti");
        yield return Step.Seconds(2);
        GiveReward();
        CaptureOutput();
        if (_hasTargetWord)
        {
            LeaveBack();
            Signal.Send(SignalType.ActivityComplete, "LettersGame");
        }
        else
        {
            yield return Step.Through(MakeWayForNextRound());
        }
    }

    private void GiveReward() => PayDust(RewardSize);

    private void ShowWholeWord()
    {
        var middle = (_drawLetters.Count - 1) / 2f;
        foreach (var (index, letter) in _drawLetters.Index())
            (letter.Node.LocalPosition, letter.HitArea.Enabled) = (new(EditLetterSpacing * (index - middle), 0, 0), false);
        // Centers the cards on the group without a visible jump: three sprayed cards go from 0,
        // 1000, 2000 to -1000, 0, 1000 while the group goes from -2000 to -1000, so the last one
        // stays in the middle.
        LettersGrp.LocalPosition = EditLettersGrpPos with { X = -middle * EditLetterSpacing };
        var width = Managers.DialogManager.GetCanvasType("Standard")?.ReferenceSize.X ?? App.Current.Get<Screen>().Width;
        Animate("AnimateWord", set =>
        {
            // Leaves room for two cards more than the word has: three letters 1000 apart and a
            // width of 2000 give 2000 / 5000 = 0.4.
            set.AddTrack(0).AddScaleTo(LettersGrp, width / (EditLetterSpacing * (_drawLetters.Count + 2)), RevealWordCenterTime, RevealWordCenterEase);
            set.AddTrack(1).AddLocalMoveTo(LettersGrp, Vector3.Zero, RevealWordCenterTime, RevealWordCenterEase);
        });
    }

    private void CloseUpLetters()
    {
        var (seconds, ease, x) = (RevealWordKerningTime, RevealWordKerningEase, 0f);
        foreach (var (index, letter) in _drawLetters.Index())
        {
            // Half of each neighbor plus the gap: widths of 400 and 600 put the second letter at
            // 100 + 500 = 600.
            if (index > 0)
                x += RevealWordSpacing + (_drawLetters[index - 1].Width + letter.Width) / 2;
            Keep(Tween.LocalMoveTo(letter.Node, new(x, 0, 0), seconds, ease));
        }

        // The first letter stands at 0, so the group goes back by half the length, brought to the
        // scale it has now: 600 at scale 0.4 gives -120.
        Animate("AnimateWord", set => set.AddTrack(0).AddLocalMoveTo(LettersGrp, new(-x / 2 * LettersGrp.WorldScale.X, 0, 0), seconds, ease));
        Animate("AnimateDrawingGrp", set => set.AddTrack(0).AddScaleTo(DrawLettersGrp, 1.33f, seconds, ease));
    }

    private void ShowDoodles()
    {
        var material = DoodlesReveal.OwnMaterials()[0];
        material.Set("_FadeAmount", 0);
        DoodlesReveal.Node.IsSwitchedOn = true;
        Keep(Tween.StepFunction(share => material.Set("_FadeAmount", 1.15f * share), RevealWordKerningTime, EaseType.Linear));
    }

    private IEnumerator<Step> MakeWayForNextRound()
    {
        SpellWordGrp.IsSwitchedOn = true;
        // The wall rises with the cards from here; StartDrawingWord takes it out of the group
        // again.
        PullDown.SetParent(DrawLettersGrp);
        Animate("AnimateDrawingGrp", set =>
        {
            set.AddTrack(0).AddMoveTo(DrawLettersGrp, RaisedBy(100), RevealWordKerningTime, RevealWordKerningEase);
            set.AddTrack(1).AddScaleTo(DrawLettersGrp, 0.85f, RevealWordKerningTime, RevealWordKerningEase);
        });
        yield return Step.Seconds(RevealWordKerningTime + 0.5f);
        Animate("AnimateDrawingGrp", set => set.AddTrack(0).AddMoveTo(DrawLettersGrp, RaisedBy(1300), 1, EaseType.EaseInOutBack));
        // Stays on the last setting: with three of them the rounds run 0, 1, 2, 2.
        _rounds = Math.Min(_rounds + 1, RoundSettings.Count - 1);
        StartSpellingWord();
        yield return Step.Seconds(1);
        DoodlesReveal.Node.IsSwitchedOn = DrawLettersGrp.IsSwitchedOn = false;
        DestroyDrawLetters();

        Vector3 RaisedBy(float height) => DrawLettersGrp.LocalPosition + new Vector3(0, height, 0);
    }
}
