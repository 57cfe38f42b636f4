using Pelmora.Activities;

namespace Pelmora.Coloring.Library;

/// <summary>Shows the child's free drawings, to go on with one or to begin another.</summary>
public sealed class FreeDrawLocation : ActivityLocation, IDrawingStarter
{
    [NamesDialog] private const string OwnList = "FreeDrawOptionsDialog";
    [NamesDialog] private const string CanvasList = "WorldCanvasDrawOptionsDialog";

    /// <summary>The drawing is to hang on a canvas in the world.</summary>
    public bool FromWorld { get; set; }
    public string CanvasId { get; set; } = "";

    private string OptionsDialog => FromWorld ? CanvasList : OwnList;

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];
    protected override IReadOnlyList<InvType> ItemKinds => DrawingContent.Kinds;

    public void StartFreeDraw(bool newPage, string id)
    {
        Managers.DialogManager.Remove(OptionsDialog);
        // Whoever was led here for new stickers finds them in hand.
        var tool = LocationStateInfo.Take(DestinationKey.DefaultTool);
        Managers.LocationManager.SetDestinationData(DestinationKey.DefaultTool, tool);
        // A coloured page needs its lines.
        var type = !newPage && Managers.ArtOrganizer.GetPage(id) != null ? ColoringType.Coloring : ColoringType.FreeDraw;
        DrawingStart.Go("Coloring", type, newPage, id, FromWorld ? CanvasId : null);
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Managers.NotificationManager.ScheduleArtActivityReminderNotification();
        return LoadContent();
    }

    protected override void Enter() =>
        ShowDialog(OptionsDialog, success => Entered(success));

    protected override void Exit(bool back)
    {
        Exited();
        Managers.DialogManager.Remove(OptionsDialog);
    }
}
