namespace Pelmora.Engine.Texts;

/// <summary>Words in an interface or in space.</summary>
public interface IText
{
    /// <summary>
    /// With these tags: <c>&lt;b&gt;</c>, <c>&lt;br&gt;</c>, <c>&lt;color=#FF8FB0&gt;</c>, <c>&lt;size=120%&gt;</c>,
    /// <c>&lt;link="address"&gt;</c>, <c>&lt;sprite name="Bear" color="#FFFFFFFF"&gt;</c>.
    /// </summary>
    string Content { get; set; }

    /// <summary>Without one, the text is in the game's own font.</summary>
    Font? Font { get; set; }
}
