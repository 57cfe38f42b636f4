namespace Pelmora.Drawing;

/// <summary>The canvas that a drawing screen draws on.</summary>
public interface ISurfaceManager;
