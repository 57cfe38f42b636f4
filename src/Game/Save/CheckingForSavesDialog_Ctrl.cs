namespace Pelmora.Save;

/// <summary>Says that the game is looking for what was saved elsewhere. Whoever shows it also removes it.</summary>
public sealed class CheckingForSavesDialog_Ctrl : SlidingDialog;
