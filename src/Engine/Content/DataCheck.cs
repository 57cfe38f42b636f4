using System.Collections;
using System.Reflection;
using System.Text;
using System.Text.Json;
using Pelmora.Engine.Files;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Content;

/// <summary>A record of a data file that knows what can be wrong with it besides its names, such as a day that is none.</summary>
public interface IFaulty
{
    /// <summary>Such as "begins on no day"; none when all is well.</summary>
    string? Fault { get; }
}

/// <summary>
/// Looks through a data file as <see cref="ContentCheck"/> does through scenes: keys that its records do not have, and names
/// that mean nothing (see <see cref="NamesAttribute"/>), are logged with file and line. So are numbers that an enumeration does
/// not have, and what a record finds wrong with itself (see <see cref="IFaulty"/>).
/// </summary>
public sealed class DataCheck
{
    private readonly TextAsset _file;
    private readonly object _root;
    private readonly Dictionary<string, int> _lines = [];

    private DataCheck(TextAsset file, object root) => (_file, _root) = (file, root);

    public static void Check(TextAsset file, Type record)
    {
        var text = Encoding.UTF8.GetBytes(file.Text);
        object root;
        try
        {
            // The game passes over keys that it does not know, so a slip of the pen would cost a value without a word.
            root = RecordJson.ReadWhole(text, record);
        }
        catch (InvalidDataException exception)
        {
            Log.Error($"{file.Source}:{((exception.InnerException as JsonException)?.LineNumber ?? 0) + 1} {exception.Message}");
            return;
        }

        var check = new DataCheck(file, root);
        var reader = new Utf8JsonReader(text);
        var place = (Offset: 0, Line: 1);
        reader.Read();
        check.FindLines(ref reader, text, "", ref place);
        check.CheckRecord(root, "", []);
    }

    private void FindLines(ref Utf8JsonReader reader, ReadOnlySpan<byte> text, string path, ref (int Offset, int Line) place)
    {
        place = ((int)reader.TokenStartIndex, place.Line + text[place.Offset..(int)reader.TokenStartIndex].Count((byte)'\n'));
        _lines[path] = place.Line;
        if (reader.TokenType == JsonTokenType.StartArray)
        {
            for (var i = 0; reader.Read() && reader.TokenType != JsonTokenType.EndArray; i++)
                FindLines(ref reader, text, $"{path}[{i}]", ref place);
        }
        else if (reader.TokenType == JsonTokenType.StartObject)
        {
            while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
            {
                var key = reader.GetString();
                reader.Read();
                FindLines(ref reader, text, $"{path}.{key}", ref place);
            }
        }
    }

    /// <param name="handedDown">what the lists above say of the fields of their records</param>
    private void CheckRecord(object record, string path, NamesAttribute[] handedDown)
    {
        if (record is IFaulty { Fault: { } ownFault })
            Tell(path, ownFault);
        foreach (var field in record.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            var own = NameCheck.KindsOf(field.GetCustomAttributes<NamesAttribute>(), field.FieldType);
            NamesAttribute[] kinds =
                [.. own.Where(kind => kind.In.Length == 0), .. handedDown.Where(kind => kind.In == field.Name)];
            CheckValue(field.GetValue(record), record, $"{path}.{field.Name}", kinds,
                [.. handedDown, .. own.Where(kind => kind.In.Length > 0)]);
            if (field.GetCustomAttribute<OneForEachAttribute>() is { } other
                && other.FaultOf(field.GetValue(record), record) is { } fault)
                Tell($"{path}.{field.Name}", fault);
        }
    }

    private void CheckValue(object? value, object record, string path, NamesAttribute[] kinds, NamesAttribute[] handedDown)
    {
        switch (value)
        {
            case IList list:
                for (var i = 0; i < list.Count; i++)
                    CheckValue(list[i], record, $"{path}[{i}]", kinds, handedDown);
                break;
            case Enum number when !Enum.IsDefined(number.GetType(), number):
                Tell(path, $"no {number.GetType().Name} has the number {number:D}");
                break;
            case string or ValueType:
                var name = value.ToString()!;
                foreach (var kind in kinds)
                {
                    if ((name.Length > 0 ? kind.FaultOf(name, new(record, _root)) : kind.MayBeEmpty ? null : "is required")
                        is { } fault)
                        Tell(path, fault);
                }

                break;
            case not null:
                CheckRecord(value, path, handedDown);
                break;
        }
    }

    private void Tell(string path, string fault) => Log.Error($"{_file.Source}:{LineOf(path)} {path[1..]}: {fault}");

    /// <summary>The line of a value. One that is not written down counts as missing in the line of its record.</summary>
    private int LineOf(string path) =>
        _lines.TryGetValue(path, out var line) ? line : LineOf(path[..path.LastIndexOfAny(['.', '['])]);
}
