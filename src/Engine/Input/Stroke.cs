namespace Pelmora.Engine.Input;

/// <summary>A key that went down, or what was typed, and which keys were held meanwhile.</summary>
/// <param name="Key">empty when something was typed</param>
/// <param name="HasCommand">Ctrl, or the key that stands for it on a Mac</param>
public readonly record struct Stroke(string Key, string Text = "", bool HasShift = false, bool HasCommand = false);
