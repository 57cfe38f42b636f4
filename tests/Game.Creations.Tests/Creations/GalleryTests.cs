/*
 * Checks the museum in which a child's drawings, photos and casts are shown: their order, viewing,
 * saving, throwing away, and what damaged files do. A test sets _game, writes works into the data
 * folder with Draw() or Photo(), and then calls Open(), so that the gallery finds them when it
 * loads. Frames are tapped by node path; in these tests GalleryMasterpiece/One holds the newest
 * picture and GalleryPair the next ones. Results are read from the plaques, the painted pixels,
 * the sounds and the files on disk.
 */
using Pelmora.Creations.Gallery;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Creations;

public sealed class GalleryTests
{
    private static readonly string RedLine = Lines(0);

    /// <summary>
    /// Noon in UTC is still the fifth in any time zone less than twelve hours away, so the expected
    /// plaques do not depend on where the tests run.
    /// </summary>
    private static readonly DateTime FifthOfMarch = new(2026, 3, 5, 12, 0, 0, DateTimeKind.Utc);

    private HeadlessGame _game = null!;

    private static GalleryLocation Gallery => Managers.LocationManager.GetCurrentLocation<GalleryLocation>()!;
    /// <summary>
    /// The search includes inactive nodes, and IsSwitchedOn then leaves out the frames that are
    /// themselves switched off. Art that is only hidden by a parent is still counted.
    /// </summary>
    private static string Dates =>
        string.Join(' ', SceneTree.Current.FindAll<GalleryArt>(evenInactive: true).Where(art => art.Node.IsSwitchedOn)
            .Select(art => art.PlaqueLabel.Content));
    private static bool IsViewing => Managers.DialogManager.IsActiveUI("ArtWorkViewDialog");

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// Works are dated one day apart from 5 March. Seven casts run from 03/05 to 03/11, and the
    /// plaques show the latest five, down to 03/07. Two drawings and one cast give 03/06 03/05 for
    /// the pictures and then 03/05 for the cast, so the kind of work comes before the date.
    /// </summary>
    [TestCase(0, 0, 2, 1, 0, "", TestName = "An empty museum has a frame for the first picture")]
    [TestCase(0, 0, 2, 1, 1, "", 500, TestName = "In a wide window it hangs further to the right")]
    [TestCase(0, 7, 3, 1, 0, "03/11 03/10 03/09 03/08 03/07", TestName = "Only the latest casts stand there")]
    [TestCase(3, 0, 4, 2, 10.55f, "03/07 03/06 03/05", TestName = "The newest picture comes first, and the empty frame last")]
    [TestCase(2, 1, 4, 2, 18, "03/06 03/05 03/05", TestName = "Casts come after the pictures")]
    public void TheMuseumGrowsWithWhatTheChildHasMade(
        int drawings, int casts, int walls, int visitors, float newFrame, string dates, int width = 320)
    {
        _game = new(width, 200);
        for (var i = 0; i < drawings; i++)
            Draw($"fd_{i}", RedLine, FifthOfMarch.AddDays(i));
        // Drawings are files and can be written before the game starts. Casts live in the save
        // data, so they are added in the callback, once the game runs but before the gallery is
        // loaded.
        Open(() =>
        {
            for (var i = 0; i < casts; i++)
                SaveUtil.Trophies.AddTrophy(
                    new() { Id = $"{i}", MoldId = "Star", CastColor = Color.White, Date = FifthOfMarch.AddDays(i).Ticks });
        });

        Assert.That(_game.Logged, Has.Some.Contains($"There are {walls} Segments. Show {visitors} Crayon Characters."));
        Assert.That(Dates, Is.EqualTo(dates));
        Assert.That((Gallery.NewArtFrame.Node.IsActive, Gallery.NewArtFrame.Node.Position.X),
            Is.EqualTo((true, newFrame)).Using<float>((a, b) => MathF.Abs(a - b) < 0.01f));
        _game.Advance(3);
        Assert.That(_game.Sounds.Contains("Gallery_OnLoad"), Is.EqualTo(drawings + casts > 0));
    }

    [Test]
    public void ADateThatIsNoneKeepsNobodyOut()
    {
        _game = new(320, 200);
        Photo("Selfies", "pet", Texture.Create(640, 480).EncodeJpeg(90), FifthOfMarch);
        // Neither date can become a DateTime: -5 ticks lies below its range, and the cast's
        // 9000000000000000000 lies above the largest value of about 3.16e18, though it still fits
        // a long. Both works must hang there all the same, with 01/01 on the plaque.
        File.WriteAllText(Path.Combine(_game.DataFolder, "Photos/Selfies/Photos.txt"),
            """{"Media":[{"Id":"pet","MediaFile":"pet.jpg","Date":-5}]}""");
        var save = Directory.CreateDirectory(Path.Combine(_game.DataFolder, "GameSave")).FullName;
        File.WriteAllText(Path.Combine(save, "PlayerSave.txt"),
            """{"Trophies":{"_trophies":[{"Id":"a","MoldId":"Star","Date":9000000000000000000}]}}""");
        Open();

        Assert.That(Dates, Is.EqualTo("01/01 01/01"));
    }

    [Test]
    public void LookingNeverChangesAFile()
    {
        _game = new(320, 200);
        // Dates going backwards fix the frames: the good drawing hangs in GalleryMasterpiece/One,
        // the broken one in GalleryPair/One, and the photo that lacks its last 500 bytes in
        // GalleryPair/Two.
        Draw("fd_good", RedLine, FifthOfMarch);
        Draw("fd_bad", "no drawing", FifthOfMarch.AddDays(-1));
        Photo("Selfies", "bad", Texture.Create(640, 480).EncodeJpeg(90)[..^500], FifthOfMarch.AddDays(-2));
        // Taken before the gallery opens, so that loading is covered as well as viewing.
        var before = Files();
        Open();

        _game.Tap("GalleryMasterpiece/One/Work");
        _game.Until(() => IsViewing);
        _game.Advance(1);
        Assert.That((PaintAt(0).R, PaintAt(0).A), Is.EqualTo((1f, 1f)).Within(0.2f));
        _game.Drag(1, new(0.4f, 0.6f), new(0.6f, 0.6f));
        // The finger went across at 0.6 of the height, away from the red line in the middle. Any
        // paint here would come from that drag.
        Assert.That(PaintAt(150).A, Is.Zero, "nobody draws on a picture in the museum");
        _game.Tap("ArtWorkViewDialog/Close");
        _game.Advance(2);

        _game.Tap("GalleryPair/One/Work");
        _game.Until(() => _game.Sounds.Contains("Gallery_Damaged"));
        _game.ExpectWarning("fd_bad");
        _game.Advance(2);
        Assert.That((IsViewing, Managers.DialogManager.IsActiveUI("NavigationDialog")), Is.EqualTo((false, true)));
        var camera = Gallery.Env.EnvCam.Node.Position.X;
        _game.Drag(0.5f, new(0.8f, 0.95f), new(0.3f, 0.95f));
        Assert.That(Gallery.Env.EnvCam.Node.Position.X, Is.GreaterThan(camera + 1), "the child can walk on");

        Assert.That(HeadlessGame.Find("GalleryPair/Two/Work")!.Find<GalleryArt>()!.Art.Picture,
            Is.SameAs(Gallery.DamagedPhoto));
        _game.ExpectWarning("bad.jpg");
        _game.Tap("GalleryPair/Two/Work");
        // The sound was already heard once for the broken drawing, so a second one has to be
        // awaited by count.
        _game.Until(() => _game.Sounds.Count(sound => sound == "Gallery_Damaged") == 2);
        Assert.That(IsViewing, Is.False, "nobody takes the placeholder for the photo");
        Assert.That(Files(), Is.EqualTo(before));
    }

    [Test]
    public void AFullPageIsThereWhenTheCurtainOpens()
    {
        _game = new(320, 200);
        // Gives 121 lines at heights from -300 to 300 with 400 points each, which is long to
        // paint. Checking the lowest and the highest line shows that neither end is missing when
        // the curtain goes.
        Draw("fd_long", Lines([.. Enumerable.Range(-60, 121).Select(line => line * 5)]), FifthOfMarch);
        Open();
        _game.Tap("GalleryMasterpiece/One/Work");
        // The curtain has to be seen first. Without this wait the next condition would already
        // hold before it has come down.
        _game.Until(IsCurtainThere);
        _game.Until(() => !IsCurtainThere(), seconds: 3);
        Assert.That((PaintAt(-300).A, PaintAt(300).A), Is.EqualTo((1f, 1f)).Within(0.2f));
    }

    [TestCase("fdg_1", "fd_1", "FFFCF7FF", TestName = "After a glowing picture, one made by day lies on its own paper")]
    [TestCase("fd_1", "fdg_1", "2C2058FF", TestName = "So does a glowing one after it")]
    public void PaperOfTheSecondPicture(string first, string second, string paper)
    {
        _game = new(320, 200);
        // The second picture gets the older date and so hangs in GalleryPair/One. Both are painted
        // on the same surface, which must take on the other paper when the second is opened.
        Draw(second, RedLine, FifthOfMarch);
        Draw(first, RedLine, FifthOfMarch.AddDays(1));
        Open();
        View("GalleryMasterpiece/One/Work");
        _game.Tap("ArtWorkViewDialog/Close");
        _game.Advance(2);
        View("GalleryPair/One/Work");
        Assert.That(Gallery.SurfaceMgr.Coloring.ColoringSurfaceImage!.Color.ToHex(), Is.EqualTo(paper));
    }

    [TestCase(3)]
    [TestCase(29)]
    [TestCase(31)]
    public void WhoeverLeavesRightAfterATouchTakesNoTableAlong(int steps)
    {
        _game = new(320, 200);
        Draw("fd_good", RedLine, FifthOfMarch);
        Open();
        _game.Tap("GalleryMasterpiece/One/Work");
        // The steps decide how far opening the picture has got when the child leaves. Whatever the
        // moment, no surface may be left in Managers.Game afterwards.
        _game.Step(steps);
        Managers.LocationManager.GoTo("ErrorRecovery");
        _game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        Assert.That(Managers.Game.Surface, Is.Null);
    }

    [TestCase(PermissionAnswer.Granted, false, true, TestName = "A copy goes into the pictures folder")]
    [TestCase(PermissionAnswer.Granted, true, false, TestName = "A copy that could not be written is not cheered")]
    [TestCase(PermissionAnswer.Denied, false, false, TestName = "Without permission nothing is written")]
    public void Saving(PermissionAnswer answer, bool isBlocked, bool isSaved)
    {
        _game = new(320, 200);
        _game.Permissions.Known[AndroidPermissions.WriteExternalStorage] = answer;
        Draw("fd_good", RedLine, FifthOfMarch);
        // A plain file at the folder's path makes writing into that folder fail.
        // Directory.Exists() is false for a file, so the count of copies below becomes 0.
        if (isBlocked)
            File.WriteAllText(_game.Device.PicturesFolder, "in the way");
        Open();
        View("GalleryMasterpiece/One/Work");

        _game.Tap("ArtWorkViewDialog/Save");
        _game.Advance(1);

        if (isBlocked)
            _game.ExpectWarning("is not saved");
        var copies = Directory.Exists(_game.Device.PicturesFolder) ? Directory.GetFiles(_game.Device.PicturesFolder) : [];
        // The save button stays active unless a copy was written, so the child can try again after
        // a failure or a refusal.
        Assert.That((copies.Length, _game.Sounds.Contains("General_ObjectiveComplete"),
            HeadlessGame.Find("ArtWorkViewDialog/Save")!.IsActive),
            Is.EqualTo((isSaved ? 1 : 0, isSaved, !isSaved)));
        // The pattern asks for red of at least E0, green and blue of at most 3F and full opacity,
        // which leaves room for JPEG losses but not for bare paper.
        if (isSaved)
            Assert.That(Texture.Decode(File.ReadAllBytes(copies[0]))!.GetPixel(800, 600).ToHex(),
                Does.Match("^[EF].[0-3].[0-3].FF$"), "with the line on it");
    }

    [Test]
    public void AThrownAwayPhotoLeavesItsPlaceToTheNextPicture()
    {
        _game = new(320, 200);
        Draw("fd_good", RedLine, FifthOfMarch);
        Photo("Portraits", "pet", Texture.Create(640, 480).EncodeJpeg(90), FifthOfMarch.AddDays(1));
        Open();
        Assert.That(Dates, Is.EqualTo("03/06 03/05"));

        View("GalleryMasterpiece/One/Work");
        Managers.LocalizationManager.SetLocale("de");
        _game.Tap("ArtWorkViewDialog/Delete");
        var question = (ArtWorkView_Ctrl)Managers.DialogManager.GetDialog("ArtWorkViewDialog")!;
        Assert.That(question.Work.Picture?.Texture.Width, Is.EqualTo(640), "it shows what would be gone");
        _game.Tap("ArtWorkViewDialog/Question/Panel/Bin");
        _game.Advance(3);

        // One check covers two things: the drawing has moved up as the only work left, and its
        // plaque has changed from 03/05 to the German order 05/03.
        Assert.That((Dates, IsViewing), Is.EqualTo(("05/03", false)));
        Assert.That(Files().Keys.Select(Path.GetFileName), Is.EquivalentTo(["fd_good.gz", "fd_good_thumb.jpg"]));
    }

    /// <summary>A drawing of red lines from left to right, each at its height from the middle.</summary>
    private static string Lines(params int[] heights) => $$"""{"Strokes":[{{string.Join(',', heights.Select(height =>
        $$"""{"ToolId":"3","StrokeColor":{"r":1,"g":0,"b":0,"a":1},"StrokePoints":[{{string.Join(',', Enumerable.Range(-200, 400).Select(x => $$"""{"x":{{x * 3}},"y":{{height}}}"""))}}],"ScaleModifier":1}"""))}}]}""";

    /// <summary>
    /// Heights are counted from the middle on a scale of 1200 for the whole texture, as in Lines().
    /// In a texture 600 high, 300 becomes 600 * 300 / 1200 = 150 rows from the middle. Multiplying
    /// first keeps the integer division from dropping everything.
    /// </summary>
    private static Color PaintAt(int height)
    {
        var paint = Gallery.SurfaceMgr.Coloring.PaintTexture;
        return paint.GetPixel(paint.Width / 2, paint.Height / 2 + paint.Height * height / 1200);
    }

    /// <summary>
    /// Writes the strokes and a blank thumbnail, both of which a saved drawing has. The date is set
    /// last, because writing the file would replace it with the current time.
    /// </summary>
    private void Draw(string id, string json, DateTime date)
    {
        var path = ColoringSerialization.GetColoringSavePath(id);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        ColoringSerialization.WriteJsonToDisk(json, path);
        File.WriteAllBytes(ColoringSerialization.GetThumbnailPath(id), Texture.Create(640, 480).EncodeJpeg(90));
        File.SetLastWriteTimeUtc(path, date);
    }

    private void Photo(string kind, string id, byte[] bytes, DateTime date)
    {
        var path = Path.Combine(_game.DataFolder, "Photos", kind, id + ".jpg");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
        File.SetLastWriteTimeUtc(path, date);
    }

    /// <summary>
    /// Starts in another location, so that the game and its managers are ready when the callback
    /// runs and the gallery is loaded only afterwards.
    /// </summary>
    private void Open(Action? before = null)
    {
        _game.Start("ErrorRecovery");
        _game.Until(() => Launch.IsIdle);
        before?.Invoke();
        Managers.LocationManager.GoTo("Gallery");
        _game.Until(() => Launch.IsShowing("Gallery") && Launch.IsIdle);
    }

    private static bool IsCurtainThere() => Managers.DialogManager.GetDialog("LoadingScreen") is { Node.IsActive: true };

    private void View(string frame)
    {
        _game.Tap(frame);
        _game.Until(() => IsViewing);
        _game.Advance(1);
    }

    /// <summary>
    /// Maps each path to its whole content in hex, so comparing two of these finds added, missing
    /// and changed files. A folder that does not exist is passed over, and lists such as Photos.txt
    /// are not looked at.
    /// </summary>
    private Dictionary<string, string> Files() =>
        new[] { "ColoringSaves", "Photos" }.Select(folder => Path.Combine(_game.DataFolder, folder))
            .Where(Directory.Exists).SelectMany(folder => Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            .Where(file => Path.GetExtension(file) is ".gz" or ".jpg")
            .ToDictionary(file => file, file => Convert.ToHexString(File.ReadAllBytes(file)));
}
