/*
 * Turns trigger and contact calls into short text, + for coming, - for leaving and ! for a bump,
 * so that a test can compare a whole meeting with one string such as "+Cherry -Cherry".
 */
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Physics;

/// <summary>Writes down whom its node meets.</summary>
public sealed class TouchDiary : Component, ITriggerEnter, ITriggerStay, ITriggerExit, IContact
{
    private readonly List<string> _lines = [];

    /// <summary>
    /// Stays are counted, not written, and Read does not reset them.
    /// </summary>
    public int Stays { get; private set; }

    void ITriggerEnter.OnTriggerEnter(Collider other) => _lines.Add($"+{other.Node.Name}");
    void ITriggerStay.OnTriggerStay(Collider other) => Stays++;
    void ITriggerExit.OnTriggerExit(Collider other) => _lines.Add($"-{other.Node.Name}");
    void IContact.OnContact(Collider other) => _lines.Add($"!{other.Node.Name}");

    /// <summary>What was written since the last time.</summary>
    public string Read()
    {
        var lines = string.Join(' ', _lines);
        _lines.Clear();
        return lines;
    }
}
