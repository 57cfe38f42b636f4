/*
 * Plays the end of a sprayed word as one timed sequence. RevealDrawing centres the word, reveals
 * its letters, closes them up, shows doodles and confetti, and then captures the picture if a save
 * key is set. With a target word it leaves the place; otherwise it pays the dust and
 * MakeWayForNextRound lifts the old wall away while the next round starts. The letters belong to
 * WordSpraying and are needed for the capture, so they are destroyed at the very end.
 */
namespace Pelmora.Activities.Learning.Letters;

/// <summary>The end of a round: the letters close up into a word, and the wall makes way for the next one.</summary>
public sealed class WordReveal(LettersLocation game, WordSpraying spraying)
{
    /// <summary>A word is sprayed from its first letter to its last.</summary>
    public bool HasBegun { get; private set; }

    /// <summary>Whoever has asked for a word has got one.</summary>
    public bool IsKept { get; private set; }

    /// <summary>
    /// As an iterator it does nothing until it is first stepped, so HasBegun turns true then and
    /// not at the call. It is not set back here.
    /// </summary>
    public IEnumerator<Step> RevealDrawing()
    {
        HasBegun = true;
        // What somebody waits for is kept at the end, and the place is left by itself then.
        game.HidesWayBack = game.HasTargetWord && game.LocationStateInfo.Get(DestinationKey.MiscSaveTo).Length > 0;
        game.OweDust(game.RewardSize);
        Managers.SoundManager.PlaySound("Letters_Spray_CompleteSequence");
        // No end is passed: the voice runs beside the pictures, and no step below waits for it.
        game.Voice.SoundOut(game.CurrentWord, game.CurrentWordClip);
        game.Dialog.DrawBlockers.IsSwitchedOn = false;
        game.Dialog.ShowHideBottles(false);
        game.Dialog.ToggleNextButton(false);
        ShowWholeWord();
        // Half a second more than the centring takes, so the letters are revealed on a word that
        // has come to rest.
        yield return Step.Seconds(game.RevealWordCenterTime + 0.5f);
        foreach (var (index, letter) in spraying.DrawLetters.FindAll(letter => letter.DoColor).Index())
        {
            letter.RevealLetter();
            // The pause grows with the index: five letters are revealed about 0, 0, 0.1, 0.3 and
            // 0.6 seconds after the first, and the last pause is 0.4.
            yield return Step.Seconds(0.1f * index);
        }

        CloseUpLetters();
        ShowDoodles();
        yield return Step.Seconds(game.RevealWordKerningTime);
        game.SpawnEffect(game.ConfettiFX, Vector3.Zero);
        Managers.SoundManager.PlaySound("Letters_Spray_CompleteConfetti");
        yield return Step.Seconds(2);
        // The capture waits for the closed-up word and the finished doodles, and comes before
        // either way out, while the letters still exist.
        CaptureOutput();
        if (game.HasTargetWord)
        {
            // The way out pays, and waits for the chest that the dust may bring.
            game.LeaveBack();
            yield break;
        }

        game.PayOwedDust();
        yield return Step.Through(MakeWayForNextRound());
    }

    private void ShowWholeWord()
    {
        // For four letters the middle is 1.5, so they stand at -1.5, -0.5, 0.5 and 1.5 spacings
        // around the group.
        var middle = (spraying.DrawLetters.Count - 1) / 2f;
        foreach (var (index, letter) in spraying.DrawLetters.Index())
            (letter.Node.LocalPosition, letter.HitArea.Enabled) = (new(game.EditLetterSpacing * (index - middle), 0, 0), false);
        // The group starts as far to the left as the last letter stands to the right. At a scale
        // of 1 that puts the last letter at X 0, from where the tween below brings the whole word
        // to the centre.
        game.LettersGrp.LocalPosition = game.EditLettersGrpPos with { X = -middle * game.EditLetterSpacing };
        var width = Managers.DialogManager.GetCanvasType("Standard")?.ReferenceSize.X ?? App.Current.Get<Screen>().Width;
        game.Animate("AnimateWord", set =>
        {
            // The width is shared among two spacings more than there are letters: a word of four
            // gets a sixth for each letter and one spacing free at either side.
            set.AddTrack(0).AddScaleTo(
                game.LettersGrp, width / (game.EditLetterSpacing * (spraying.DrawLetters.Count + 2)), game.RevealWordCenterTime,
                game.RevealWordCenterEase);
            set.AddTrack(1).AddLocalMoveTo(game.LettersGrp, Vector3.Zero, game.RevealWordCenterTime, game.RevealWordCenterEase);
        });
    }

    private void CloseUpLetters()
    {
        var (seconds, ease, x) = (game.RevealWordKerningTime, game.RevealWordKerningEase, 0f);
        foreach (var (index, letter) in spraying.DrawLetters.Index())
        {
            // Letters are placed by their centres, so half of both widths is added to leave
            // RevealWordSpacing between the edges. With widths 2 and 4 and a spacing of 0.5, the
            // second centre lies at 3.5.
            if (index > 0)
                x += game.RevealWordSpacing + (spraying.DrawLetters[index - 1].Width + letter.Width) / 2;
            game.Tween.LocalMoveTo(letter.Node, new(x, 0, 0), seconds, ease);
        }

        // By now x is the centre of the last letter, and the first is at 0, so half of it centres
        // the word. It is a length inside the group, hence the factor of the group's scale. One
        // letter alone gives 0.
        game.Animate(
            "AnimateWord",
            set => set.AddTrack(0).AddLocalMoveTo(
                game.LettersGrp, new(-x / 2 * game.LettersGrp.WorldScale.X, 0, 0), seconds, ease));
        game.Animate("AnimateDrawingGrp", set => set.AddTrack(0).AddScaleTo(game.DrawLettersGrp, 1.33f, seconds, ease));
    }

    private void ShowDoodles()
    {
        var material = game.DoodlesReveal.OwnMaterials()[0];
        // Set before the node is switched on, so the doodles are not seen at an amount left over
        // from before.
        material.Set("_FadeAmount", 0);
        game.DoodlesReveal.Node.IsSwitchedOn = true;
        game.Tween.StepFunction(
            share => material.Set("_FadeAmount", 1.15f * share), game.RevealWordKerningTime, EaseType.Linear);
    }

    private IEnumerator<Step> MakeWayForNextRound()
    {
        game.SpellWordGrp.IsSwitchedOn = true;
        // As a child of the wall it is carried up along with it.
        game.PullDown.SetParent(game.DrawLettersGrp);
        game.Animate("AnimateDrawingGrp", set =>
        {
            set.AddTrack(0).AddMoveTo(game.DrawLettersGrp, RaisedBy(100), game.RevealWordKerningTime, game.RevealWordKerningEase);
            set.AddTrack(1).AddScaleTo(game.DrawLettersGrp, 0.85f, game.RevealWordKerningTime, game.RevealWordKerningEase);
        });
        // RaisedBy measures from where the group is when it is called, so the first lift has to
        // end before the second is worked out.
        yield return Step.Seconds(game.RevealWordKerningTime + 0.5f);
        game.Animate(
            "AnimateDrawingGrp",
            set => set.AddTrack(0).AddMoveTo(game.DrawLettersGrp, RaisedBy(1300), 1, EaseType.EaseInOutBack));
        game.StartNextRound();
        // As long as the last lift takes; hiding the group or destroying its letters sooner would
        // make them vanish in view.
        yield return Step.Seconds(1);
        game.DoodlesReveal.Node.IsSwitchedOn = game.DrawLettersGrp.IsSwitchedOn = false;
        spraying.DestroyDrawLetters();

        Vector3 RaisedBy(float height) => game.DrawLettersGrp.LocalPosition + new Vector3(0, height, 0);
    }

    /// <summary>
    /// Does nothing without a save key or a ready surface. For the picture the letters move to the
    /// capture layer and afterwards back to Default. In the id, whatever is not a letter, digit or
    /// hyphen becomes an underscore: "ab c/1" gives "spell_ab_c_1".
    /// </summary>
    private void CaptureOutput()
    {
        if (game.LocationStateInfo.Get(DestinationKey.MiscSaveTo) is not { Length: > 0 } key || !game.SurfaceMgr.IsReady)
            return;
        game.CaptureCamera.Node.LocalPosition = game.CaptureCamera.Node.LocalPosition with { Y = -game.EditLettersGrpPos.Y };
        SetLettersLayer(game.CaptureLayer);
        // The key may come from a link, and the id becomes the name of a file.
        var id = "spell_" + string.Concat(key.Select(letter => char.IsLetterOrDigit(letter) || letter is '-' ? letter : '_'));
        SavePage(id);
        game.KeepIdForOthers(id);
        IsKept = true;
        SetLettersLayer("Default");
    }

    /// <summary>
    /// Both files are written first, and then the same id and paths are entered with the organizer
    /// and in its history.
    /// </summary>
    private void SavePage(string id)
    {
        var imagePath = ColoringSerialization.GetUserCreatedPagePath(id, ColoringType.SpellAndSpray);
        var thumbnailPath = ColoringSerialization.GetUserCreatedPageThumbnailPath(id, ColoringType.SpellAndSpray);
        var (width, height) = game.DrawSurface.CalculateRenderTextureSize(highRes: true);
        ColoringSerialization.TryToWrite(
            imagePath, () => ImageCapturer.CaptureJPG(game.CaptureCamera, width, height, imagePath, quality: 100));
        ColoringSerialization.TryToWrite(
            thumbnailPath, () => ColoringSerialization.CaptureThumbnail(game.CaptureCamera, thumbnailPath));
        Managers.ArtOrganizer.SaveUserColoringPage(
            id, ArtOrganizer.SprayedTag, imagePath, thumbnailPath, ColoringType.SpellAndSpray);
        Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, imagePath, thumbnailPath);
    }

    private void SetLettersLayer(string name)
    {
        // Letters without draw layers are passed over by OfType.
        foreach (var layers in spraying.DrawLetters.Select(letter => letter.DrawLayers).OfType<LettersDrawLayers>())
            layers.EdgeDrawMesh.Node.Layer = layers.InsideDrawMesh.Node.Layer = Layers.Number(name);
        // A sum without its signs would be three numbers.
        foreach (var sign in spraying.DrawLetters.Where(letter => !letter.DoColor))
            sign.Card.Node.Layer = Layers.Number(name);
    }
}
