/*
 * Turns the XML of a state machine into its parameters, layers, states and transitions. Read works
 * in a fixed order: clips and parameters come first because states and conditions are checked
 * against them as they are read, then the layers. Transitions and behaviours are gathered in lists
 * on the way and finished at the end, when all states are known and the machine exists. Most
 * mistakes go to Report with a substitute value in their place; an incomplete required setting
 * ends the reading with an exception. The lists are filled and not emptied, so one reader serves
 * one Read.
 */
using System.Globalization;
using System.Xml.Linq;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Animation;

/// <summary>
/// Reads a state machine:
/// <code><![CDATA[
/// <StateMachine clips="PetMoves">
///   <Float name="Speed" /> <Trigger name="Jump" />
///   <State name="Idle" clip="idle">
///     <To state="Moving" when="Speed above 0.1" fade="0.2" />
///   </State>
///   <State name="Moving" clip="walk 0.5, run 1.5" by="Speed" />
///   <Group name="Actions"> <State name="Jump" clip="jump"> <To state="Idle" /> </State> </Group>
///   <Any> <To state="Jump" when="Jump" /> </Any>
///   <Layer name="Face"> ... </Layer>
/// </StateMachine>
/// ]]></code>
/// What stands outside a layer belongs to "Base Layer". A transition without conditions waits for the end. Other elements in
/// a state are its behaviours, with their settings.
/// </summary>
internal sealed class StateMachineReader(AssetFile file)
{
    private const float UsualFadeSeconds = 0.15f;

    private readonly List<AnimatorParameter> _parameters = [];
    private readonly List<Clip> _clips = [];
    /// <summary>
    /// Kept with the name of their layer, since a target is looked up among the states of that
    /// layer alone.
    /// </summary>
    private readonly List<(Transition Transition, string Layer, XElement Element)> _transitions = [];
    private readonly List<(StateBehaviourContent Behaviour, XElement Element)> _behaviours = [];

    public StateMachine Read(XElement root)
    {
        foreach (var name in Text(root, "clips")
            .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // A name is tried as a clip set first, and as a skeleton only if that yields no clips.
            if ((Assets.Current.Find<ClipSet>(name)?.Clips ?? Assets.Current.Find<SkeletonContent>(name)?.Clips) is { } clips)
                _clips.AddRange(clips);
            else
                Report(root, $"no clips '{name}'");
        }

        foreach (var element in root.Elements())
        {
            // The element's name must match a ParameterType exactly, case included; State, Layer
            // and the rest fail to parse and are left to the code below.
            if (Enum.TryParse<ParameterType>(element.Name.LocalName, out var type))
                _parameters.Add(
                    new(Text(element, "name"), type, Text(element, "value") == "true" ? 1 : Number(element, "value", 0)));
        }

        var layers = new List<Layer>();
        // The root is read like a layer of its own. Its Layer elements are passed over there,
        // because ReadStates enters only groups.
        if (ReadLayer(root, "Base Layer", 1) is { } ground)
            layers.Add(ground);
        foreach (var element in root.Elements("Layer"))
        {
            if (ReadLayer(element, Text(element, "name"), Number(element, "weight", 1)) is { } layer)
                layers.Add(layer);
            else
                Report(element, "a layer without states");
        }

        // Has to wait until here, as a transition may lead to a state written further down.
        // Layer.Find accepts a bare name, a path or a full path: "Jump", "Actions.Jump" or "Base
        // Layer.Actions.Jump".
        foreach (var (transition, name, element) in _transitions)
        {
            if (layers.Find(layer => layer.Name == name)?.Find(StateMachine.IdOf(transition.State)) == null)
                Report(element, $"no state '{transition.State}'");
        }

        var machine = new StateMachine(file.Name, _parameters, layers, _clips);
        // One instance of each behaviour is made and handed over with its element, which needs the
        // finished machine.
        foreach (var (behaviour, element) in _behaviours)
            machine.Behaviours.Add(new(behaviour.Make(), machine, element, file.Source, null));
        return machine.Behaviours.RefuseIncomplete()
            ? machine
            : throw new InvalidDataException("A required setting has no value.");
    }

    /// <summary>
    /// Gives null when no state was found, since Layer.First takes the first element of the array.
    /// </summary>
    private Layer? ReadLayer(XElement element, string name, float weight)
    {
        var states = new List<State>();
        ReadStates(element, name, "", states);
        Transition[] fromAny = [.. element.Elements("Any").Elements("To").Select(to => ReadTransition(to, name))];
        return states.Count == 0 ? null : new(name, weight, Text(element, "added") == "true", [.. states], fromAny);
    }

    /// <summary>
    /// Goes depth first in document order, so the first state written, even inside a group, becomes
    /// Layer.First. Each group adds its name and a dot to the path.
    /// </summary>
    private void ReadStates(XElement element, string layer, string path, List<State> states)
    {
        foreach (var part in element.Elements())
        {
            if (part.Name.LocalName == "Group")
                ReadStates(part, layer, $"{path}{Text(part, "name")}.", states);
            else if (part.Name.LocalName == "State")
                states.Add(ReadState(part, layer, path + Text(part, "name")));
        }
    }

    /// <summary>
    /// For "Jump" in the group "Actions" of "Base Layer", Name is "Actions.Jump", NameId comes from
    /// "Jump" and FullPathId from "Base Layer.Actions.Jump". Each child that is not a To is taken
    /// for a behaviour; those of unknown type come back as null and are dropped by OfType.
    /// </summary>
    private State ReadState(XElement element, string layer, string path) => new()
    {
        Name = path,
        NameId = StateMachine.IdOf(Text(element, "name")),
        FullPathId = StateMachine.IdOf($"{layer}.{path}"),
        Clips = ReadClips(element),
        Speed = Number(element, "speed", 1),
        SpeedBy = Parameter(element, Text(element, "speedBy")),
        MixBy = Parameter(element, Text(element, "by")),
        Transitions = [.. element.Elements("To").Select(to => ReadTransition(to, layer))],
        Behaviours = [.. element.Elements().Where(part => part.Name.LocalName != "To").Select(ReadBehaviour)
            .OfType<StateBehaviourContent>()],
    };

    /// <summary>"walk", or "walk 0.5, run 1.5" when a parameter mixes them.</summary>
    private StateClip[] ReadClips(XElement element)
    {
        var clips = new List<StateClip>();
        foreach (var text in Text(element, "clip")
            .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // "run 1.5" becomes a name and a number; a name alone stands at 0.
            var words = text.Split(' ');
            if (_clips.Find(clip => clip.Name == words[0]) is { } clip)
                clips.Add(new(clip, words.Length > 1 ? Number(element, words[1]) : 0));
            else
                Report(element, $"no clip '{words[0]}'");
        }

        // Sorted because State.Length and State.Loops go by the first clip: "run 1.5, walk 0.5"
        // takes its length from walk.
        return [.. clips.OrderBy(clip => clip.At)];
    }

    private Transition ReadTransition(XElement element, string layer)
    {
        Condition[] conditions =
            [.. Text(element, "when").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(text => ReadCondition(element, text))];
        // Without conditions `after` becomes 1, so that one loop passes first; with conditions it
        // becomes -1, which asks for no wait. A written `after` overrides either.
        var transition =
            new Transition(Text(element, "state"), conditions, Number(element, "after", conditions.Length == 0 ? 1 : -1),
                Number(element, "fade", UsualFadeSeconds), Number(element, "from", 0), Text(element, "intoItself") == "true");
        _transitions.Add((transition, layer, element));
        return transition;
    }

    /// <summary>
    /// Words are parted by single spaces and each pattern fits one exact count, so a doubled space
    /// ends in Wrong. A bare name asks for anything but 0, and "not" before it for 0; "Dance is not
    /// 2" becomes '!' with 2.
    /// </summary>
    private Condition ReadCondition(XElement element, string text) => text.Split(' ') switch
    {
        [var name] => new(Parameter(element, name), '!', 0),
        ["not", var name] => new(Parameter(element, name), '=', 0),
        [var name, "is", var value] => new(Parameter(element, name), '=', Number(element, value)),
        [var name, "is", "not", var value] => new(Parameter(element, name), '!', Number(element, value)),
        [var name, "above", var value] => new(Parameter(element, name), '>', Number(element, value)),
        [var name, "below", var value] => new(Parameter(element, name), '<', Number(element, value)),
        _ => Wrong(element, $"'{text}' is no condition"),
    };

    /// <summary>
    /// Returns a condition so that the switch can report a fault and still have a value.
    /// </summary>
    private Condition Wrong(XElement element, string fault)
    {
        Report(element, fault);
        return new("", '!', 0);
    }

    private StateBehaviourContent? ReadBehaviour(XElement element)
    {
        if (App.Current.Get<StateBehaviourTypes>().Find(element.Name.LocalName) is not { } type)
        {
            Report(element, $"no state behaviour '{element.Name.LocalName}'");
            return null;
        }

        // Values are read once, here, so faults are reported while loading and not whenever an
        // animator makes its behaviour.
        var settings = new List<(System.Reflection.PropertyInfo Setting, object? Value)>();
        foreach (var attribute in element.Attributes())
        {
            if (App.Current.Get<ComponentTypes>().SettingOf(type, attribute.Name.LocalName) is not { } setting)
            {
                Report(element, $"{type.Name} has no setting '{attribute.Name.LocalName}'");
                continue;
            }

            // Only a FormatException is turned into a report; the setting is then left out and
            // keeps the value its constructor gave it.
            try
            {
                settings.Add((setting, ContentValues.Read(attribute.Value, setting.PropertyType, null!, new())));
            }
            catch (FormatException exception)
            {
                Report(element, $"{type.Name}.{attribute.Name.LocalName}: {exception.Message}");
            }
        }

        // Each call makes a new behaviour, yet sets the same value objects, so a setting of a
        // reference type is shared by all instances.
        var content = new StateBehaviourContent(() =>
        {
            var behaviour = (StateBehaviour)Activator.CreateInstance(type)!;
            foreach (var (setting, value) in settings)
                setting.SetValue(behaviour, value);
            return behaviour;
        });
        _behaviours.Add((content, element));
        return content;
    }

    /// <summary>
    /// An empty name means that no parameter is used and passes unreported. An unknown one is
    /// reported but still returned.
    /// </summary>
    private string Parameter(XElement element, string name)
    {
        if (name.Length > 0 && !_parameters.Exists(parameter => parameter.Name == name))
            Report(element, $"no parameter '{name}'");
        return name;
    }

    /// <summary>
    /// Only a missing attribute gives `otherwise`; unreadable text gives 0, even for `speed`, where
    /// `otherwise` is 1.
    /// </summary>
    private float Number(XElement element, string attribute, float otherwise) =>
        element.Attribute(attribute) is { } number ? Number(element, number.Value) : otherwise;

    private float Number(XElement element, string text)
    {
        // The invariant culture keeps "0.5" the same number on systems that write a decimal comma.
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            return number;
        Report(element, $"'{text}' is no number");
        return 0;
    }

    /// <summary>
    /// A missing attribute reads as empty text, which callers can split or compare without a null
    /// check.
    /// </summary>
    private static string Text(XElement element, string attribute) => (string?)element.Attribute(attribute) ?? "";

    /// <summary>
    /// The fault is labelled with the element's `name`, or with its tag where it has none, as with
    /// To.
    /// </summary>
    private void Report(XElement element, string fault) =>
        ContentFault.Report(file.Source, element, (string?)element.Attribute("name") ?? element.Name.LocalName, fault);
}
