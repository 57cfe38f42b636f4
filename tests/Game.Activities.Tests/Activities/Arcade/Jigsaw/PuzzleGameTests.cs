/*
 * Plays the jigsaw game by touch through its lesson base and checks the pieces, the trays, the
 * hand that helps and the choice of pictures. A round is dealt on arrival or by NextRound, and its
 * pieces can be touched after AwaitPieces. Pictures are gathered when the place loads, so tests
 * that change them either run Load again or leave, prepare files and clock, and come back through
 * ComeAgain. Place, Puzzle and Play always speak of the present visit.
 */
using Pelmora.Activities.Arcade.Jigsaw;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;
using Pelmora.Tests.Activities.Learning;
using static Pelmora.Testing.Jigsaws;

namespace Pelmora.Tests.Activities.Arcade.Jigsaw;

public sealed class PuzzleGameTests() : Lesson<PuzzleLocation>("PuzzleGame", District.Neighborhood, 130, "PuzzleSign")
{
    [Test]
    public void EveryCutIsPutTogetherByTouchAndPaid()
    {
        // Kept because the loop replaces the list in the place.
        var cuts = Place.PuzzlePrefabs;
        // A full meter would bring a chest.
        Place.RewardSize = CreativityRewardSize.Small;
        foreach (var cut in cuts)
        {
            Place.PuzzlePrefabs = [cut];
            Play.SolvePuzzle();
        }

        // The first round was dealt before the loop narrowed the list, so each cut comes up one
        // round later and the last is still to be solved. With three cuts that makes four rounds.
        Play.SolvePuzzle();
        Assert.That(Completed, Is.EqualTo(Enumerable.Repeat("PuzzleGame", cuts.Count + 1)));
        GoBack();
        Assert.That((Dust.Count, Heard("Puzzles_Encourage")), Is.EqualTo((cuts.Count + 1, cuts.Count + 1)));
        Assert.That(All<PuzzlePiece>(), Is.Empty);
    }

    [Test]
    public void APieceFitsOnlyItsOwnSlotAndStaysThere()
    {
        Play.AwaitPieces();
        var (piece, other) = (Puzzle.Pieces[0], Puzzle.Pieces[1]);
        Drag(piece.Node, other.Slot.Node);
        Play.Advance(1);
        // In the wrong slot the piece is not placed but goes back to where it was dropped from the
        // picture.
        Assert.That((piece.State, piece.Node.Position), Is.EqualTo((PuzzlePieceState.Dropped, piece.DroppedPos)));

        Play.Tap(piece.Node);
        Assert.That(piece.Node.Position, Is.EqualTo(piece.DroppedPos));
        Assert.That(piece.Node.LocalScale.X, Is.GreaterThan(Place.PuzzlePieceDropScale), "it hops");

        Drag(piece.Node, piece.Slot.Node);
        // A placed piece no longer follows the finger, so this drag must leave it in its slot.
        Drag(piece.Node, other.Slot.Node);
        Assert.That((piece.State, piece.Node.Position, piece.Shadow.Enabled),
            Is.EqualTo((PuzzlePieceState.Placed, piece.Slot.Node.Position, false)));

        // Leaving with a piece in the hand and the puzzle unfinished must work and bring no
        // reward.
        Hold(other.Node, other.Slot.Node);
        GoBack();
        Assert.That(Dust, Is.Empty);
    }

    /// <summary>
    /// The last argument is the spacing, 2 across and 3 down. The second piece below goes 2 to the
    /// left of the tray's place, at -2, and the second on the right goes 3 down, at -3.
    /// </summary>
    [Test]
    public void SixPiecesLieOneLeftOneAboveTwoBelowAndTwoRight() => Assert.That(
        new PuzzleTrays(new(-9, 0, 0), new(0, 9, 0), new(0, -9, 0), new(9, 0, 0), new(2, 3)).Places(6).Select(at => (at.X, at.Y)),
        Is.EqualTo(new (float, float)[] { (-9, 0), (0, 9), (-2, -9), (0, -9), (9, 0), (9, -3) }));

    [Test]
    public void APieceOfAWhiteDrawingIsSeenOnTheBoard()
    {
        Place.NonArtworkPuzzleImages = [Picture.Of(Texture.White)];
        // Load takes up the changed list, and only the round dealt after it uses the white
        // picture.
        Place.Run(Place.Load());
        Place.NextRound();
        Play.AwaitPieces();
        var (piece, other) = (Puzzle.Pieces[0], Puzzle.Pieces[1]);
        Drag(piece.Node, piece.Slot.Node);
        Play.Advance(1);
        // One piece is placed and the other slot is empty, so the difference in green shows
        // whether a white piece stands out from the board.
        Assert.That(GreenAt(piece) - GreenAt(other), Is.GreaterThan(0.06f));

        float GreenAt(PuzzlePiece one)
        {
            // ColorAt wants parts of the screen from 0 to 1, so the place in pixels is divided by
            // the screen's size.
            var place = Fingers.PlaceOf(one.Slot.Node) / Play.App.Get<Screen>().Size;
            return Color.Hex(Play.ColorAt(place.X, place.Y)).G;
        }
    }

    [Test]
    public void TheHandHelpsAChildWhoWaits()
    {
        Play.Advance(13);
        Assert.That((Heard("Puzzles_Drag"), Managers.OnboardingManager.IsPlaying), Is.EqualTo((1, true)));
        Play.SolvePuzzle();
        Assert.That(Managers.OnboardingManager.Viewed, Does.Contain("PuzzleGame_DragDrop"));
    }

    [Test]
    public void OwnPicturesFollowNewestFirstWithoutTheDamagedOne()
    {
        GoBack();
        SaveDrawing("fd_old", daysAgo: 2, Texture.Create(40, 30).EncodeJpeg(90));
        SaveDrawing("fd_damaged", daysAgo: 1, [1, 2, 3]);
        Managers.MediaOrganizer.SaveMedia(MediaType.PetPortrait, Texture.Create(60, 30), keepsTransparency: true, 90);
        // This second makes fd_new newer than the portrait, which the expected order relies on.
        Play.Advance(1);
        SaveDrawing("fd_new", daysAgo: 0, Texture.Create(80, 90).EncodeJpeg(90));
        Managers.ArtOrganizer.Refresh();
        ComeAgain();
        Play.ExpectWarning("fd_damaged_thumb.jpg is damaged");

        List<float> widths = [];
        for (var round = 0; round < 7; round++)
        {
            widths.Add(Puzzle.Image.Picture!.Size.X);
            // Pictures of any width are scaled to the same width on the board.
            Assert.That(Puzzle.Image.Bounds.Size.X, Is.EqualTo(10.82f).Within(0.01f));
            Place.NextRound();
            Play.Step();
        }

        // Three built-in pictures come first, then the child's own: 80 from now, 60 from a second
        // before and 40 from two days ago. The damaged one is left out, and the seventh round
        // begins anew.
        Assert.That(widths, Is.EqualTo(new[] { 1200, 1200, 1200, 80, 60, 40, 1200 }));
    }

    /// <summary>
    /// Both conditions are needed: February is too late even when earned, and December does not
    /// help when it is not.
    /// </summary>
    [TestCase(1, true, true)]
    [TestCase(2, true, false)]
    [TestCase(12, false, false)]
    public void TheWinterPictureComesFirstInWinterOnceEarned(int month, bool isEarned, bool isFirst)
    {
        GoBack();
        // Season and reward have to be set while away, since the pictures are chosen on arrival.
        Play.App.Clock.SetUtc(new(2027, month, 20, 12, 0, 0));
        if (isEarned)
            SaveUtil.Events.EarnReward("AdventCalendar2023SubscriberDay14");
        ComeAgain();
        Assert.That(Puzzle.Image.Picture, Is.SameAs(isFirst ? Place.WinterPuzzleImage : Place.NonArtworkPuzzleImages[0]));
    }

    [Test]
    public void WithoutAnyPictureAColouringPageIsCutUp()
    {
        Place.NonArtworkPuzzleImages = [];
        Place.Run(Place.Load());
        Play.SolvePuzzle();
        Play.AwaitPieces();
        Assert.That(Puzzle.Pieces[0].Image.Picture!.Size.X, Is.EqualTo(640));
    }

    private void SaveDrawing(string id, int daysAgo, byte[] thumbnail)
    {
        var file = ColoringSerialization.GetColoringSavePath(id);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, "");
        // The age of a drawing is the write time of its file, set by the game's clock and not the
        // machine's. The file itself may be empty, as the picture comes from the thumbnail.
        File.SetLastWriteTimeUtc(file, Play.App.Clock.UtcNow.AddDays(-daysAgo));
        File.WriteAllBytes(ColoringSerialization.GetThumbnailPath(id), thumbnail);
    }

    private void ComeAgain()
    {
        Managers.LocationManager.GoTo("PuzzleGame");
        Play.Until(() => Launch.IsShowing("PuzzleGame") && Launch.IsIdle);
    }
}
