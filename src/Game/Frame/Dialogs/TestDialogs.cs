namespace Pelmora.Frame.Dialogs;

/// <summary>For trying out a template as a dialog: it comes and goes at once, and does nothing else.</summary>
public sealed class TestDialog1_Ctrl : DialogController;

/// <summary>Like the first, for trying two kinds of dialog side by side.</summary>
public sealed class TestDialog2_Ctrl : DialogController;
