using System.Xml;
using System.Xml.Linq;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Content;

/// <summary>Something in a content file that makes no sense, told to its author in one line of the log.</summary>
internal static class ContentFault
{
    /// <param name="place">Whose setting it is, such as "Box/Lid/Sprite.picture".</param>
    /// <param name="fault">What is wrong, and what happens instead.</param>
    public static void Report(string source, XObject at, string place, string fault) =>
        Log.Error($"{source}:{((IXmlLineInfo)at).LineNumber} {place}: {fault.ReplaceLineEndings(" ")}");
}
