using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Animation;

/// <summary>Calls the operations that clips name, on the components of the animated node or of a node below it.</summary>
/// <param name="events">hears of what is only named</param>
internal sealed class ClipCalls(Node home, BoundEvent<string>? events)
{
    private readonly Dictionary<ClipCall, Binding?> _bindings = [];

    /// <summary>Calls what stands between two moments of a clip, given in loops; the later one belongs to it.</summary>
    /// <param name="loops">overrides whether the clip loops</param>
    public void Pass(Clip clip, float from, float to, bool? loops = null)
    {
        if (clip.Calls.Length == 0 || to <= from)
            return;
        for (var loop = MathF.Floor(MathF.Max(from, 0)); loop <= to; loop++)
        {
            foreach (var call in clip.Calls)
            {
                var at = loop + call.Time / clip.Length;
                if (at > from && at <= to && ((loops ?? clip.Loops) || loop == 0))
                    Call(clip, call);
            }
        }
    }

    private void Call(Clip clip, ClipCall call)
    {
        if (call.IsEvent)
        {
            events?.Invoke(call.Operation);
            return;
        }

        if (!_bindings.TryGetValue(call, out var binding))
        {
            try
            {
                var scope = new ContentScope();
                foreach (var node in home.SelfAndDescendants())
                    scope.Add(node);
                binding = Binding.Read(call.Operation, home, scope);
            }
            catch (FormatException exception)
            {
                Log.Error($"{clip.Source}:{call.Line} {clip.Name}, played by {home.Path}: {exception.Message}");
            }

            _bindings[call] = binding;
        }

        binding?.Call(null);
    }
}
