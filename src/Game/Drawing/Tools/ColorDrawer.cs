namespace Pelmora.Drawing.Tools;

/// <summary>The kinds of drawers. A template is called so, with "Drawer" at the end.</summary>
public enum ColorDrawer
{
    Colors,
    Tools,
    Stamps,
    Stickers,
    Patterns,
    Selected,
    Effects,
    GlitterDots,
}
