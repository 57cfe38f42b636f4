/*
 * Runs GameCheck over the packaged content, which must give no complaint, and over small planted
 * mistakes, which must give exactly one each. A planted case is written under "planted/", the data
 * is loaded, and the check is limited to that folder. The components at the end give the planted
 * XML something to name: attributes on their members tell the check what a text must refer to or
 * how long a list must be.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Content;

public sealed class ContentTests
{
    /// <summary>
    /// Has one trigger and one state, so that 'Hip' and 'Idel' in the cases are unknown while 'Hop'
    /// passes.
    /// </summary>
    private const string Moves = "<StateMachine><Trigger name='Hop' /><State name='Idle' /></StateMachine>";

    [Test]
    public void EveryNameInTheContentMeansSomething()
    {
        using var game = new HeadlessGame();
        HeadlessGame.LeaveGameContentAlone();
        LoadData(game);
        // A check that looked at nothing would find no errors either, so the count has to be above
        // zero.
        Assert.That(GameCheck.Run(), Is.Positive);

        var errors = game.TakeComplaints();
        Assert.That(errors, Is.Empty, () => string.Join('\n', errors));
    }

    [TestCase("Toy.xml", "<Node>\n<Chest /></Node>", "Toy.xml:2 Toy/Chest.lid: is required",
        TestName = "A required setting is missing")]
    [TestCase("Toy.xml", "<Node>\n<Chest lid='#Lit' /></Node>", "Toy.xml:2 Toy/Chest.lid: no node '#Lit'",
        TestName = "A reference leads nowhere")]
    [TestCase("Toy.xml", "<Node>\n<Chest lid='#Toy' locks='red, blue' keys='red' /></Node>",
        "Toy.xml:2 Toy/Chest.keys: has 1, but there are 2 in 'locks'", TestName = "Lists that belong together differ in length")]
    [TestCase("Toy.xml", "<Node>\n<Easel paints='red, blue' /></Node>",
        "Toy.xml:2 Toy/Easel.paints: has 2, but there are 3 in 'Easel.PaintNames'", TestName = "A list is too short for one in code")]
    [TestCase("Toy.xml", "<Node>\n<Robots bodies='red' /></Node>",
        "Toy.xml:2 Toy/Robots.bodies: has 1, but there are 6 in 'ColorsData.ColorBotsColors'",
        TestName = "A list is too short for one in a data file")]
    [TestCase("ParentPageData.json",
        "{ 'Topics': ['a', 'b'], 'TopicLocalizationIds': ['grown-ups', 'grown-ups'],\n'TopicColors': [] }",
        "ParentPageData.json:2 TopicColors: has 0, but there are 2 in 'Topics'", TestName = "Lists in a data file differ in length")]
    [TestCase("Toy.xml", "<Node><SoundTrigger\nsoundFX='Pip' /></Node>", "Toy.xml:2 Toy/SoundTrigger.soundFX: no sound 'Pip'",
        TestName = "An unknown sound")]
    [TestCase("Room.xml", "<Scene><Node name='A'><Room />\n<SoundTrigger soundFX='Coloring_Paint_Crayon' /></Node></Scene>",
        "Room.xml:2 A/SoundTrigger.soundFX: 'Coloring_Paint_Crayon' is in audio/coloring, which Room does not load",
        TestName = "A sound that is not loaded there")]
    [TestCase("Room.xml", "<Scene><Node name='A'><Room /><Chime /></Node></Scene>",
        "Popup.xml:2 Popup/SoundTrigger.soundFX: 'Coloring_Paint_Crayon' is in audio/coloring, which Room",
        TestName = "A dialog's sound that is not loaded there")]
    [TestCase("Toy.xml", "<Node>\n<PelmoraLocalizationTextView localizationId='grown-up' /></Node>",
        "Toy.xml:2 Toy/PelmoraLocalizationTextView.localizationId: no text 'grown-up'", TestName = "An unknown text")]
    [TestCase("Toy.xml", "<Node name='A'>\n<Chest lid='#Toy' location='Main' /></Node>",
        "Toy.xml:2 Toy/Chest.location: no location 'Main'", TestName = "A scene that is no location")]
    [TestCase("Toy.xml", "<Node>\n<Chest lid='#Toy' dialog='Popop' /></Node>", "Toy.xml:2 Toy/Chest.dialog: no dialog 'Popop'",
        TestName = "An unknown dialog")]
    [TestCase("Toy.xml", "<Node><Animator machine='Moves' />\n<Chest lid='#Toy' state='Idel' /></Node>",
        "Toy.xml:2 Toy/Chest.state: Moves has no state 'Idel'", TestName = "An unknown state")]
    [TestCase("Toy.xml",
        "<Node><Animator machine='Moves' />\n<Chest lid='#Toy' opened='SetTrigger(Hop); SetTrigger(Hip)' /></Node>",
        "Toy.xml:2 Toy/Chest.opened: Moves has no parameter 'Hip'", TestName = "An unknown parameter in a binding")]
    [TestCase("Dance.xml", "<StateMachine><State name='Idle'>\n<ClearBoolParamOnExit boolParam='Hop' /></State></StateMachine>",
        "Dance.xml:2 Idle/ClearBoolParamOnExit.boolParam: Dance has no parameter 'Hop'",
        TestName = "An unknown parameter in a state")]
    [TestCase("ToolsData.json", "{ 'Tools': [\n{ 'Asset': 'Crayon', 'Brushes': ['1',\n'Fluff'] }] }",
        "ToolsData.json:3 Tools[0].Brushes[1]: no 'Fluff' in BrushesData.Brushes", TestName = "An id of another data file")]
    [TestCase("ShapesData.json", "{ 'ShapeObjects': [\n{ 'Id': 'Kite' }] }",
        "ShapesData.json:2 ShapeObjects[0].Object: is required", TestName = "An asset that data leaves out")]
    [TestCase("RewardSchedule.json", "{ 'RewardTypes': [5,\n230] }",
        "RewardSchedule.json:2 RewardTypes[1]: no InvType has the number 230", TestName = "A number that stands for nothing")]
    [TestCase("EventInformationData.json",
        "{ 'Events': [{ 'EventRewards': [\n{ 'Date': { 'Year': 2027, 'Month': 2, 'Day': 31 } }] }] }",
        "EventInformationData.json:2 Events[0].EventRewards[0].Date: no day is 2027-2-31", TestName = "A day that is none")]
    [TestCase("ColorsData.json", "{ 'Colors': [\n{ 'Color': 'FF9G00' }] }",
        "ColorsData.json:2 Colors[0].Color: 'FF9G00' is no colour", TestName = "A colour that is none")]
    [TestCase("QuestInformationData.json",
        "{ 'Quests': [{ 'Name': 'FTUE', 'AudioBundle': 'ftue', 'QuestData': [\n{ 'SeekPositions': [\n'Street14'] }] }] }",
        "QuestInformationData.json:3 Quests[0].QuestData[0].SeekPositions[0]: no hiding place 'Street14'",
        TestName = "An unknown hiding place")]
    [TestCase("TutorialData.json",
        "{ 'Tutorials': [{ 'Steps': [{ 'ActionType': 'Wait' },\n{ 'ActionType': 'Wait', 'TutorialCharacter': 'Red' }] }] }",
        "TutorialData.json:2 Tutorials[0].Steps[1].TutorialCharacter: 'Red' is none of Pink, Blue",
        TestName = "A word that the code does not know")]
    [TestCase("ShapesData.json", "{ 'ShapeObjects': [],\n'Shapes': [] }", "ShapesData.json:2 no ShapesData",
        TestName = "An unknown key in data")]
    public void APlantedMistakeIsToldWithFileAndLine(string file, string text, string told)
    {
        using var game = new HeadlessGame();
        game.Write("planted/Moves.xml", Moves);
        // This file and Moves.xml are planted in each case, so they must cause no complaint of
        // their own. The sound here is wrong only once Room, which does not load audio/coloring,
        // can open the dialog through Chime.
        game.Write("planted/Popup.xml", "<Node><Popup />\n<SoundTrigger soundFX='Coloring_Paint_Crayon' /></Node>");
        // The cases use single quotes to stay readable, but JSON needs double ones. An apostrophe
        // in a case's text would be turned as well.
        game.Write("planted/" + file, text.Replace('\'', '"'));
        LoadData(game);
        // Without the filter, complaints about other content would be counted too.
        GameCheck.Run(source => source.StartsWith("planted/"));

        var complaints = game.TakeComplaints();
        // Only the beginning is compared, so a case may stop before the message ends, as the one
        // with "which Room" does. The count of one also rules out that a mistake sets off further
        // complaints.
        Assert.That(complaints, Has.Count.EqualTo(1).And.All.StartsWith("planted/" + told), () => string.Join('\n', complaints));
    }

    /// <summary>
    /// Lengths and ids are checked against loaded data, such as the six entries of ColorBotsColors,
    /// so this has to come before GameCheck.Run.
    /// </summary>
    private static void LoadData(HeadlessGame game)
    {
        game.Add<AssetBundleHelperManager>();
        game.Add<DataHub>();
    }

    public sealed class Chest : Component
    {
        /// <summary>
        /// Because of "required", a Chest without a lid is a mistake. The other settings have
        /// defaults and may be left out. In XML the names begin with a small letter.
        /// </summary>
        public required Node Lid { get; set; }
        public IReadOnlyList<string> Locks { get; set; } = [];
        /// <summary>
        /// Must have as many entries as Locks: with locks 'red, blue' and keys 'red' the check
        /// finds 1 where 2 are needed. Both left out is fine, as both are empty.
        /// </summary>
        [OneForEach(nameof(Locks))] public IReadOnlyList<string> Keys { get; set; } = [];
        /// <summary>
        /// Left empty, this names nothing and draws no complaint, as the cases that set only a
        /// dialog or a state show. The same goes for those two.
        /// </summary>
        [NamesLocation] public string Location { get; set; } = "";
        [NamesDialog] public string Dialog { get; set; } = "";
        [NamesState] public string State { get; set; } = "";
        public BoundEvent Opened { get; } = new();
    }

    public sealed class Easel : Component
    {
        /// <summary>
        /// Its three entries set the length for Paints; changing their number changes the message
        /// that the case expects.
        /// </summary>
        private static readonly string[] PaintNames = ["red", "yellow", "blue"];
        [OneForEach(nameof(PaintNames))] public IReadOnlyList<string> Paints { get; set; } = [];
    }

    public sealed class Robots : Component
    {
        /// <summary>
        /// The length comes from a data file instead of from code, so the case's expected 6 has to
        /// follow ColorsData.
        /// </summary>
        [OneForEachEntry<ColorsData>(nameof(ColorsData.ColorBotsColors))] public IReadOnlyList<string> Bodies { get; set; } = [];
    }

    public sealed class Chime : Component
    {
        /// <summary>
        /// A constant is followed like a setting: nothing in Room.xml mentions the dialog, yet the
        /// check gets from Chime to Popup.xml and complains there.
        /// </summary>
        [NamesDialog] public const string Dialog = "Popup";
    }

    public sealed class Popup : DialogController;

    /// <summary>
    /// Names no audio to load, which is what makes the crayon sound a mistake in this location.
    /// </summary>
    public sealed class Room : LocationController
    {
        public override string Parent => Root;
    }
}
